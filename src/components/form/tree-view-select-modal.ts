import { Component, input, linkedSignal, type OnInit, type WritableSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { PageHeader } from '../page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import { findTreeNode, type TreeNode } from '@app/domain/select/tree';
import { TreeViewComponent } from './tree-view';

/** The chosen code. A code that was only confirmed comes without its text. */
export interface TreeChoice {
  code: string;
  text?: string;
}

/** What "清除" gives. */
export const emptyChoice = '$EMPTY';

@Component({
  selector: 'tree-view-select-modal',
  imports: [PageHeader, IonButton, IonContent, IonFooter, IonToolbar, TreeViewComponent],
  templateUrl: './tree-view-select-modal.html',
})
export class TreeViewSelectModalComponent implements OnInit {
  readonly leave = injectLeave<TreeChoice | typeof emptyChoice>();
  protected readonly emptyChoice = emptyChoice;

  readonly title = input('');
  readonly value = input('');
  readonly treeNodes = input.required<readonly TreeNode[]>();
  readonly expanded = input.required<WritableSignal<ReadonlySet<TreeNode>>>();

  protected readonly choice = linkedSignal<TreeChoice>(() => ({ code: this.value() }));

  /** The way to the present choice lies open. */
  ngOnInit(): void {
    const open = new Set(this.expanded()());
    const chosen = this.value() ? findTreeNode(this.treeNodes(), this.value()) : undefined;
    for (let group = chosen?.parent; group; group = group.parent) open.add(group);
    this.expanded().set(open);
  }

  protected confirm(): void {
    if (this.choice().code) void this.leave({ value: this.choice() });
  }
}
