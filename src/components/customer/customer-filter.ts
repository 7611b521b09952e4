import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Session } from '@app/core/session/session';
import type { CrmConstants } from '@app/domain/customer/code-lists';
import type { PickerColumn } from '@app/domain/select/select-columns';
import type { Condition } from '@app/domain/server/conditions';
import { BaseOtherSelectComponent } from '../form/base-other-select';
import { FormRow } from '../form/form-row';
import { ItemSelectorComponent } from '../form/item-selector';
import { RegionSelect } from '../form/region-select';
import { TextField } from '../form/text-field';
import { UnitSelect } from '../form/unit-select';
import { FilterPopover } from '../page/filter-popover';
import { DayRange, type Days } from './day-range';

/** The conditions that it edits; others in the same record are left alone. */
interface CustomerFilter extends Condition {
  object_property?: readonly string[] | null;
  profession?: string | null;
  location?: string | null;
  user_name?: string | null;
  stationAndUnitId?: string | null;
  unitId?: string;
  /** First and last days. */
  [day: `${string}__${'gte' | 'lte'}`]: string | null | undefined;
}

const dates = [
  { title: '最近跟进日期', from: 'real_back_date__gte', to: 'real_back_date__lte' },
  { title: '最近购车日期', from: 'sign_date__gte', to: 'sign_date__lte' },
] as const;

type DateRow = (typeof dates)[number];

/** Narrows a list of customers down. Open it with `openFilter`. */
@Component({
  selector: 'customer-filter',
  imports: [
    BaseOtherSelectComponent,
    DayRange,
    FilterPopover,
    FormRow,
    ItemSelectorComponent,
    RegionSelect,
    TextField,
    UnitSelect,
  ],
  templateUrl: './customer-filter.html',
  styleUrl: './customer-filter.scss',
})
export class CustomerFilterComponent {
  private readonly session = inject(Session);
  readonly leave = injectLeave<Condition>();

  readonly conditionConfig = input<CrmConstants>({});
  readonly value = input.required<CustomerFilter>();
  /** Customers of the public pool have no maintainer to ask for. */
  readonly isPublicCustomer = input(false);

  protected readonly conditions = linkedSignal(() => this.value());

  protected readonly standings = computed((): PickerColumn[] => {
    const standings = this.conditionConfig()['object_property'] ?? [];
    return [{ options: standings.map(({ code, meaning }) => ({ text: meaning, value: code })) }];
  });
  protected readonly dates = dates;

  protected ownName(): string | undefined {
    return this.session.user()?.extend.userName;
  }

  protected change(conditions: CustomerFilter): void {
    this.conditions.update((before) => ({ ...before, ...conditions }));
  }

  protected setDays({ from, to }: DateRow, [first, last]: Days): void {
    this.change({ [from]: first, [to]: last });
  }

  protected setUnit(unit: string | null | undefined): void {
    this.change({ stationAndUnitId: unit, unitId: unit?.split(' ')[1] });
  }
}
