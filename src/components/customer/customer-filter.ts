import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonInput } from '@ionic/angular/ion-input';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Session } from '@app/core/session/session';
import type { CrmConstants } from '@app/domain/customer/code-lists';
import type { Condition } from '@app/domain/server/conditions';
import type { PickerColumn } from '@app/domain/select/select-columns';
import { dateRange, type DatePreset } from '@app/domain/time/date-range';
import { BaseOtherSelectComponent } from '../form/base-other-select';
import { FilterPopover } from '../page/filter-popover';
import { ItemSelectorComponent } from '../form/item-selector';
import { DateField } from '../form/date-field';
import { RegionSelect } from '../form/region-select';
import { UnitSelect } from '../form/unit-select';

/** The conditions that it edits; others in the same record are left alone. */
interface CustomerFilter {
  object_property?: string[];
  profession?: string;
  location?: string;
  user_name?: string;
  stationAndUnitId?: string;
  unitId?: string;
  [condition: string]: unknown;
}

/** Narrows a list of customers down. Open it with `openFilter`. */
@Component({
  selector: 'customer-filter',
  imports: [
    BaseOtherSelectComponent,
    DateField,
    FilterPopover,
    FormsModule,
    IonButton,
    IonInput,
    ItemSelectorComponent,
    RegionSelect,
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
  protected readonly dates = [
    { title: '最近跟进日期', field: 'real_back_date' },
    { title: '最近购车日期', field: 'sign_date' },
  ];
  protected readonly presets: DatePreset[] = ['今天', '本周', '本月'];

  protected ownName(): string | undefined {
    return this.session.user()?.extend.userName;
  }

  protected change(conditions: CustomerFilter): void {
    this.conditions.update((before) => ({ ...before, ...conditions }));
  }

  protected setDay(column: string, day: string): void {
    this.change({ [column]: day });
  }

  protected setDateRange(field: string, preset: DatePreset): void {
    const [from, to] = dateRange(preset);
    this.change({ [`${field}__gte`]: from, [`${field}__lte`]: to });
  }

  protected setUnit(stationAndUnitId: string): void {
    this.change({ stationAndUnitId, unitId: stationAndUnitId.split(' ')[1] });
  }
}
