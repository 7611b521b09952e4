import { Component, computed, input, linkedSignal } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { ApprovalListFilter, ApprovalModule, ApprovalType } from '@app/domain/approval/approval-index';
import type { Option } from '@app/domain/select/options';
import type { Answer } from '@app/domain/server/answer';
import { FormRow } from '../form/form-row';
import { SelectField } from '../form/select-field';
import { TextField } from '../form/text-field';
import { FilterPopover } from '../page/filter-popover';

/** Narrows a list of documents down. Open it with `openFilter`. */
@Component({
  selector: 'approval-list-filter',
  imports: [FilterPopover, FormRow, SelectField, TextField],
  template: `
    @let filter = conditions();
    <filter-popover (cleared)="clear()" (applied)="leave({ value: filter })">
      <form-row label="审批类型">
        <select-field
          [options]="kinds()"
          [value]="filter.moduleId ?? ''"
          (valueChange)="change({ moduleId: $any($event) })"
        />
      </form-row>
      @if (type() !== 'MyApprov') {
        <form-row label="提交人">
          <text-field [value]="filter.submitUser" (valueChange)="change({ submitUser: $event ?? '' })" />
        </form-row>
      }
    </filter-popover>
  `,
})
export class ApprovalListFilterComponent {
  readonly leave = injectLeave<ApprovalListFilter>();

  readonly moduleList = input.required<Answer<readonly ApprovalModule[]>>();
  readonly value = input.required<ApprovalListFilter>();
  readonly type = input<ApprovalType>('Approv');

  protected readonly conditions = linkedSignal(() => this.value());

  /** While the kinds are not known, every one of them. */
  protected readonly kinds = computed((): Option[] => {
    const kinds = this.moduleList().value() ?? [];
    return [{ label: '全部', value: '' }, ...kinds.map(({ id, title }) => ({ label: title, value: id }))];
  });

  protected change(conditions: ApprovalListFilter): void {
    this.conditions.update((before) => ({ ...before, ...conditions }));
  }

  protected clear(): void {
    this.conditions.set({ submitUser: '', moduleId: '' });
  }
}
