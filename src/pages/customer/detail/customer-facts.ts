/*
 * Lists the facts of a customer as cards of labelled rows. One computed value turns the record
 * into three groups, and the template only loops over them. `isWhole` decides whether an empty
 * value is shown as blank or as a text that says there is none, so the same rows serve both the
 * preliminary row and the full record.
 */
import { Component, computed, input } from '@angular/core';
import { ValueRow } from '@app/components/text/value-row';
import type { InterestedCustomer } from '@app/domain/customer/customer-aggregate';
import { dayOf } from '@app/domain/time/days';

/** Who the customer is, what he has bought, and where he came from. */
@Component({
  selector: 'customer-facts',
  imports: [ValueRow],
  template: `
    @for (group of groups(); track $index) {
      <div class="card">
        @for (fact of group; track fact.label) {
          <value-row [label]="fact.label">{{ fact.value }}</value-row>
        }
      </div>
    }
  `,
})
export class CustomerFacts {
  readonly customer = input.required<InterestedCustomer>();
  /**
   * Whether the whole record has come. Until then a missing value isn't called "暂无", because it may just not be known
   * yet.
   */
  readonly isWhole = input.required<boolean>();

  protected readonly groups = computed(() => {
    const customer = this.customer();
    // An empty string counts as missing, just like null. An empty `maintainer_name` thus gives ''
    // while `isWhole` is false, and '暂无' afterwards.
    const orNone = (value: string | null | undefined, none: string) => value || (this.isWhole() ? none : '');
    const { province, city, area, contract_count, contract_vehicle_count } = customer;
    // Labels must be unique within a group, because the template tracks rows by them. The purchase
    // row passes '' as its value on purpose: its text appears only once the record is whole, so
    // counts of 2 and 3 then read '2次,共3辆', and missing counts read as 0. Empty parts of the
    // region are dropped before joining, which avoids stray hyphens.
    return [
      [
        { label: '联系人', value: customer.linkman },
        { label: '联系电话', value: customer.mobile },
        { label: '地区', value: [province, city, area].filter((part) => part).join('-') },
        { label: '地址', value: customer.address },
        { label: '维系人', value: orNone(customer.maintainer_name, '暂无') },
      ],
      [
        {
          label: '购买记录',
          value: orNone('', `${contract_count || 0}次,共${contract_vehicle_count || 0}辆`),
        },
        { label: '最近购车', value: orNone(dayOf(customer.last_sign_time), '暂无购车记录') },
        { label: '最近跟进', value: orNone(dayOf(customer.real_back_time), '暂无跟进记录') },
        { label: '跟进计划', value: orNone(dayOf(customer.plan_back_time), '暂无跟进计划') },
      ],
      [
        { label: '客户来源', value: orNone(customer.customer_source, '暂未填写') },
        { label: '介绍人', value: orNone(customer.introducer_name, '暂未填写') },
      ],
    ];
  });
}
