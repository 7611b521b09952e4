import { Component, computed, inject, input, output, signal, type OnInit } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { SysInfo } from '@app/core/server/sys-info';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import { findTreeNode, toTreeNode, type TreeNode } from '@app/domain/select/tree';
import { pickerOpener } from '../picker/picker-opener';
import { ValueControl } from './value-control';
import type { emptyChoice, TreeChoice } from './tree-view-select-modal';

const pickTreeNode = pickerOpener(
  async () => (await import('./tree-view-select-modal')).TreeViewSelectModalComponent,
);

/** A form's field for one code of the server's base data, such as an industry, chosen from its tree. */
@Component({
  selector: 'base-other-select',
  template: `
    <button type="button" [disabled]="disabled() || isDisabledByForm()" (click)="open()">
      <span [class.placeholder]="!text()">{{ text() || placeholder() }}</span>
      <span class="arrow" aria-hidden="true"></span>
    </button>
  `,
  styleUrl: './base-other-select.scss',
})
export class BaseOtherSelectComponent extends ValueControl<string> implements OnInit {
  private readonly sysInfo = inject(SysInfo);
  private readonly pages = inject(PageOpener);
  private readonly loading = inject(LoadingIndicator);

  readonly placeholder = input('');
  readonly title = input('');
  readonly typeNo = input.required<string>();
  readonly disabled = input(false);
  /** Comes after the form has learned the new value. */
  readonly ionChange = output<TreeChoice | typeof emptyChoice>();

  private readonly tree = signal<readonly TreeNode[]>([]);
  private readonly expanded = signal<ReadonlySet<TreeNode>>(new Set());
  private request?: Promise<void>;

  protected readonly text = computed(() => {
    const code = this.value();
    return code ? findTreeNode(this.tree(), code)?.text : undefined;
  });

  ngOnInit(): void {
    void this.load();
  }

  /** Once for the control's life; after a failure, again at the next opening. */
  private load(): Promise<void> {
    this.request ??= this.sysInfo.getBaseOther(this.typeNo()).then(
      (records) => this.tree.set(toTreeNode(records)),
      () => (this.request = undefined),
    );
    return this.request;
  }

  protected async open(): Promise<void> {
    let isGivenUp = false;
    const done = this.loading.show(undefined, () => (isGivenUp = true));
    await this.load().finally(done);
    if (isGivenUp) return;
    const choice = await pickTreeNode(this.pages, {
      title: this.title(),
      value: this.value() ?? '',
      treeNodes: this.tree(),
      expanded: this.expanded,
    });
    if (!choice) return;
    this.change(typeof choice === 'string' ? '' : choice.code);
    this.ionChange.emit(choice);
  }
}
