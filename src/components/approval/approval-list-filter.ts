/*
 * Supplies the fields and the cleared state of the filter for document lists, and passes itself to
 * the popover, which works on it through the `ListFilter` base. The selectable kinds come from a
 * server answer that may still be on its way, and the type of list decides whether the submitter
 * is offered.
 */
import { Component, input } from '@angular/core';
import type { ApprovalListFilter, ApprovalModule, ApprovalType } from '@app/domain/approval/approval-index';
import type { FormField } from '@app/domain/form/form-field';
import type { Answer } from '@app/domain/server/answer';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';

/** Narrows a list of documents down. Open it with `openFilter`. */
@Component({
  selector: 'approval-list-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class ApprovalListFilterComponent extends ListFilter<ApprovalListFilter> {
  readonly moduleList = input.required<Answer<readonly ApprovalModule[]>>();
  readonly type = input<ApprovalType>('Approv');

  fields(): FormField<ApprovalListFilter>[] {
    // Until the kinds of documents are loaded, only "全部" is offered.
    const kinds = this.moduleList().value() ?? [];
    const options = [
      { label: '全部', value: '' },
      ...kinds.map(({ id, title }) => ({ label: title, value: id })),
    ];
    // For 'MyApprov' the spread adds an empty array, so the kind is the single field; the default
    // 'Approv' has two.
    return [
      { kind: 'select', key: 'moduleId', label: '审批类型', options },
      ...(this.type() === 'MyApprov' ? [] : [{ kind: 'text', key: 'submitUser', label: '提交人' } as const]),
    ];
  }

  override cleared(): ApprovalListFilter {
    // Resets both keys, even where `fields` leaves the submitter out.
    return { submitUser: '', moduleId: '' };
  }
}
