import { Component, computed, input, output, type WritableSignal } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { checkmark, chevronForward } from 'ionicons/icons';
import { visibleRows, type TreeNode } from '@app/domain/select/tree';

/** A tree of choices. A tap on a group opens or closes it, one on a leaf chooses it. */
@Component({
  selector: 'tree-view',
  imports: [IonIcon],
  templateUrl: './tree-view.html',
  styleUrl: './tree-view.scss',
  host: { role: 'tree' },
})
export class TreeViewComponent {
  protected readonly arrow = chevronForward;
  protected readonly mark = checkmark;

  readonly treeNode = input.required<readonly TreeNode[]>();
  readonly value = input<string>();
  /** The open groups. The component that shows the tree keeps them, so that they are still open the next time. */
  readonly expanded = input.required<WritableSignal<ReadonlySet<TreeNode>>>();
  readonly nodeSelected = output<TreeNode>();

  protected readonly rows = computed(() => visibleRows(this.treeNode(), this.expanded()()));

  protected tap(node: TreeNode): void {
    if (!node.nodes.length) return this.nodeSelected.emit(node);
    this.expanded().update((before) => {
      const open = new Set(before);
      if (!open.delete(node)) open.add(node);
      return open;
    });
  }
}
