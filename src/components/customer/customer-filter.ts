import { Component, inject, input } from '@angular/core';
import { Session } from '@app/core/session/session';
import type { CrmConstants } from '@app/domain/customer/code-lists';
import type { FormField } from '@app/domain/form/form-field';
import { meaningOptions, type Option } from '@app/domain/select/options';
import type { Condition } from '@app/domain/server/conditions';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';

/** Quick choices for the maintainer whose customers or leads are listed. */
export function maintainers(session: Session): Option[] {
  return [
    { label: '全部', value: '' },
    { label: '自己', value: session.user()?.extend.userName ?? '' },
  ];
}

/** Narrows a list of customers down. Open it with `openFilter`. */
@Component({
  selector: 'customer-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class CustomerFilterComponent extends ListFilter<Condition> {
  private readonly session = inject(Session);

  readonly conditionConfig = input<CrmConstants>({});
  /** Customers of the public pool have no maintainer to ask for. */
  readonly isPublicCustomer = input(false);

  fields(): FormField<Condition>[] {
    const standings = meaningOptions(this.conditionConfig()['object_property']);
    const maintainer: FormField<Condition> = {
      kind: 'text',
      key: 'user_name',
      label: '维系人',
      presets: maintainers(this.session),
    };
    return [
      { kind: 'chips', key: 'object_property', label: '客户地位', options: standings },
      { kind: 'tree', key: 'profession', label: '行业', typeNo: 'profession', placeholder: '点击选择行业' },
      { kind: 'region', key: 'location', label: '地区' },
      ...(this.isPublicCustomer() ? [] : [maintainer]),
      {
        kind: 'range',
        of: 'day',
        key: 'real_back_date__gte',
        to: 'real_back_date__lte',
        label: '最近跟进日期',
      },
      { kind: 'range', of: 'day', key: 'sign_date__gte', to: 'sign_date__lte', label: '最近购车日期' },
      { kind: 'department', key: 'stationAndUnitId', label: '建档部门' },
    ];
  }

  override query(): Promise<void> {
    const unit = this.conditions()['stationAndUnitId'] as string | undefined;
    return this.leave({ value: { ...this.conditions(), unitId: unit?.split(' ')[1] } });
  }
}
