/*
 * Supplies the one day range of this filter and its empty state to `ListFilter`, while the popover
 * in the template gets the whole object as its filter.
 */
import { Component } from '@angular/core';
import type { FormField } from '@app/domain/form/form-field';
import type { CreationDays } from '@app/domain/stock-taking/document-query';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';

/** Filters a list of stock-takings by day. Open it with `openFilter`. */
@Component({
  selector: 'part-check-stock-condition',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class PartCheckStockConditionComponent extends ListFilter<CreationDays> {
  /**
   * One range field fills two keys: `key` takes the start and `to` the end.
   */
  fields(): FormField<CreationDays>[] {
    return [
      {
        kind: 'range',
        of: 'day',
        key: 'startCreateTime',
        to: 'endCreateTime',
        label: '盘点时间',
        placeholders: ['起始日期', '截止日期'],
      },
    ];
  }

  /**
   * Must name both keys of the range, or clearing would leave one end without an empty value.
   */
  override cleared(): CreationDays {
    return { startCreateTime: null, endCreateTime: null };
  }
}
