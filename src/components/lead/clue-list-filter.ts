/*
 * Describes the fields by which a list of leads can be narrowed down. The template hands the
 * component itself to the popover as its filter. The constructor requests two server answers, and
 * `fields` turns whatever has arrived into options, next to fields that need no answer.
 */
import { Component, inject } from '@angular/core';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Session } from '@app/core/session/session';
import { levelText } from '@app/domain/customer/intent-level';
import type { FormField } from '@app/domain/form/form-field';
import { intentLevelOptions } from '@app/domain/lead/intent-window';
import type { LeadFilter } from '@app/domain/lead/lead-query';
import { meaningOptions, toOptions } from '@app/domain/select/options';
import { maintainers } from '../customer/customer-filter';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';

/**
 * Made once when the module loads. Each option keeps its value, and its label is replaced by the
 * one from `levelText`.
 */
const levels = intentLevelOptions.map(({ value }) => ({ label: levelText(value), value }));

/** Narrows the list of leads down. Open it with `openFilter`. */
@Component({
  selector: 'clue-list-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class ClueListFilterComponent extends ListFilter<LeadFilter> {
  private readonly sysInfo = inject(SysInfo);
  private readonly constants = new Latest(() => this.sysInfo.getCrmConst());
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly session = inject(Session);

  constructor() {
    super();
    // Neither request waits for the other, and the constructor waits for neither, so `fields` has
    // to cope with missing answers.
    void this.constants.refresh();
    void this.baseData.refresh();
  }

  fields(): FormField<LeadFilter>[] {
    // Until the answers are there, `meaningOptions` gets undefined and `toOptions` an empty list.
    // Both answers are read on each call, so a later call picks up what has arrived since.
    const standings = meaningOptions(this.constants.value()?.['object_property']);
    const chances = toOptions(this.baseData.value()?.visitorLevel ?? []);
    return [
      { kind: 'chips', key: 'object_property', label: '客户地位', options: standings },
      { kind: 'chips', key: 'visitor_level', label: '成交概率', options: chances },
      { kind: 'chips', key: 'intent_level', label: '意向级别', options: levels },
      { kind: 'tree', key: 'profession', label: '行业', typeNo: 'profession', placeholder: '点击选择行业' },
      { kind: 'text', key: 'user_name', label: '维系人', presets: maintainers(this.session) },
      {
        kind: 'range',
        of: 'day',
        key: 'real_back_date__gte',
        to: 'real_back_date__lte',
        label: '最近跟进日期',
      },
    ];
  }
}
