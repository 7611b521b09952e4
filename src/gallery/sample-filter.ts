/*
 * Describes a filter as a list of fields and passes itself to the popover, which takes its fields
 * from here. The keys in those fields must be names from SampleConditions, since they say where a
 * chosen value belongs.
 */
import { Component } from '@angular/core';
import { FilterPopover } from '@app/components/page/filter-popover';
import { ListFilter } from '@app/components/page/list-filter';
import type { FormField } from '@app/domain/form/form-field';
import { toOptions } from '@app/domain/select/options';

export interface SampleConditions {
  level?: readonly string[];
  from?: string | null;
  to?: string | null;
  ageMin?: string | null;
  ageMax?: string | null;
}

@Component({
  selector: 'app-sample-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class SampleFilter extends ListFilter<SampleConditions> {
  /**
   * A range occupies two conditions: key names its lower end and to its upper end, as with ageMin
   * and ageMax.
   */
  fields(): FormField<SampleConditions>[] {
    return [
      { kind: 'chips', key: 'level', label: '级别', options: toOptions(['H级', 'A级', 'B级', 'C级']) },
      { kind: 'range', of: 'day', key: 'from', to: 'to', label: '创建日期' },
      {
        kind: 'range',
        of: 'number',
        key: 'ageMin',
        to: 'ageMax',
        label: '库龄',
        placeholders: ['起始于', '截止于'],
        maxLength: 5,
      },
    ];
  }
}
