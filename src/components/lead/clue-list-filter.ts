import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { Session } from '@app/core/session/session';
import { levelText } from '@app/domain/customer/intent-level';
import { intentLevelOptions } from '@app/domain/lead/intent-window';
import type { LeadFilter } from '@app/domain/lead/lead-query';
import type { PickerColumn } from '@app/domain/select/select-columns';
import { DayRange } from '../customer/day-range';
import { BaseOtherSelectComponent } from '../form/base-other-select';
import { FormRow } from '../form/form-row';
import { ItemSelectorComponent } from '../form/item-selector';
import { TextField } from '../form/text-field';
import { FilterPopover } from '../page/filter-popover';

const levels = intentLevelOptions.map(({ value }) => ({ text: levelText(value), value }));

/** Narrows the list of leads down. Open it with `openFilter`. */
@Component({
  selector: 'clue-list-filter',
  imports: [BaseOtherSelectComponent, DayRange, FilterPopover, FormRow, ItemSelectorComponent, TextField],
  templateUrl: './clue-list-filter.html',
  styleUrl: '../customer/customer-filter.scss',
})
export class ClueListFilterComponent {
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  readonly leave = injectLeave<LeadFilter>();

  readonly value = input.required<LeadFilter>();
  protected readonly conditions = linkedSignal(() => this.value());

  private readonly constants = new Latest(() => this.sysInfo.getCrmConst());
  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  protected readonly chips = computed(
    (): { title: string; key: keyof LeadFilter; columns: PickerColumn[] }[] => {
      const standings = this.constants.value()?.['object_property'] ?? [];
      const chances = this.baseData.value()?.visitorLevel ?? [];
      return [
        {
          title: '客户地位',
          key: 'object_property',
          columns: [{ options: standings.map(({ code, meaning }) => ({ text: meaning, value: code })) }],
        },
        {
          title: '成交概率',
          key: 'visitor_level',
          columns: [{ options: chances.map((text) => ({ text, value: text })) }],
        },
        { title: '意向级别', key: 'intent_level', columns: [{ options: levels }] },
      ];
    },
  );

  constructor() {
    void this.constants.refresh();
    void this.baseData.refresh();
  }

  protected ownName(): string | undefined {
    return this.session.user()?.extend.userName;
  }

  protected change(conditions: LeadFilter): void {
    this.conditions.update((before) => ({ ...before, ...conditions }));
  }

  protected choose(row: keyof LeadFilter, chosen: unknown): void {
    this.change({ [row]: chosen });
  }
}
