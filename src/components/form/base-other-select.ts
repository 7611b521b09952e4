import {
  ChangeDetectionStrategy,
  Component,
  computed,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { findTreeNode, toTreeNode, type TreeNode } from '@app/domain/select/tree';
import { pickerOpener } from '../picker/picker-opener';
import { ChoiceButton } from './choice-button';
import type { emptyChoice, TreeChoice } from './tree-view-select-modal';
import { ValueControl } from './value-control';

const pickTreeNode = pickerOpener(
  async () => (await import('./tree-view-select-modal')).TreeViewSelectModalComponent,
);

/** A form's field for one code of the server's base data, such as an industry, chosen from its tree. */
@Component({
  selector: 'base-other-select',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChoiceButton],
  templateUrl: './choice-field.html',
  styleUrl: './field.scss',
})
export class BaseOtherSelectComponent extends ValueControl<string> implements OnInit {
  private readonly sysInfo = inject(SysInfo);
  private readonly pages = inject(PageOpener);

  readonly placeholder = input('');
  readonly title = input('');
  readonly typeNo = input.required<string>();
  /** Emitted after the form has got the new value. */
  readonly ionChange = output<TreeChoice | typeof emptyChoice>();

  private readonly tree = new Latest(async () => toTreeNode(await this.sysInfo.getBaseOther(this.typeNo())));
  private readonly expanded = signal<ReadonlySet<TreeNode>>(new Set());

  /** A code that isn't in the tree, or whose tree hasn't loaded yet, is shown itself. */
  protected readonly text = computed(() => {
    const code = this.value();
    return code ? (findTreeNode(this.tree.value() ?? [], code)?.text ?? code) : '';
  });

  ngOnInit(): void {
    this.tree.prepare();
  }

  protected async open(): Promise<void> {
    const choice = await pickTreeNode(this.pages, {
      title: this.title(),
      value: this.value() ?? '',
      treeNodes: this.tree,
      expanded: this.expanded,
    });
    if (!choice) return;
    this.change(typeof choice === 'string' ? '' : choice.code);
    this.ionChange.emit(choice);
  }
}
