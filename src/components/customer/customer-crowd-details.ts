import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { CustomerGroups } from '@app/core/customer/customer-groups';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import type { CustomerGroup } from '@app/domain/customer/customer-group';
import { isGiven } from '@app/domain/server/records';
import { dayOf } from '@app/domain/time/days';
import { AnswerView } from '../page/answer-view';
import { PageHeader } from '../page/page-header';
import { TabBarComponent, type TabKey } from '../page/tab-bar';
import { ValueRow } from '../text/value-row';

const rows: { label: string; text: (group: CustomerGroup) => string | null | undefined }[] = [
  { label: '群名称 *', text: (group) => group.customer_group_name },
  { label: '客户群编码 *', text: (group) => group.customer_group_no },
  {
    label: '省市区 *',
    text: ({ province, city, area }) => [province, city, area].filter((name) => name).join(' '),
  },
  { label: '详细地址', text: (group) => group.address },
  { label: '影响力支点', text: (group) => group.leader_influence },
  { label: '标的物/线路', text: (group) => group.subject_matter },
  { label: '盈利模式', text: (group) => group.profit_model },
  { label: '品系', text: (group) => group.strain },
  { label: '细分市场', text: (group) => group.market_segment },
  { label: '总保有量', text: (group) => group.vehicle_sum },
  { label: 'Zeltrin保有量', text: (group) => group.zel_vehicle_sum },
  { label: '当年总新增量', text: (group) => group.vehicle_sum_year },
  { label: '当年Zeltrin新增量', text: (group) => group.zel_vehicle_sum_year },
  // Servers don't send a category.
  { label: '客户群类别', text: () => '' },
  { label: '领袖客户关系', text: (group) => group.customer_relations },
  { label: '建档人', text: (group) => group.creator },
  { label: '建档时间', text: (group) => dayOf(group.create_time) },
];

/** The group that a customer belongs to, with all its members. */
@Component({
  selector: 'customer-crowd-details',
  imports: [AnswerView, IonButton, IonContent, PageHeader, TabBarComponent, ValueRow],
  templateUrl: './customer-crowd-details.html',
  styleUrl: './customer-crowd-details.scss',
})
export class CustomerCrowdDetailsComponent implements OnInit {
  private readonly groups = inject(CustomerGroups);
  protected readonly leave = injectLeave();

  readonly customer = input.required<{ customer_group_id?: string | null }>();

  protected readonly data = new Latest(() => this.groups.get(this.customer().customer_group_id ?? ''));
  protected readonly detail = computed(() => this.data.value()?.group);

  protected readonly rows = rows;
  protected readonly isGiven = isGiven;
  protected readonly tabs = [
    { key: 'detail', title: '群信息' },
    { key: 'list', title: '群成员' },
  ];
  protected readonly customerKey = signal<TabKey>('detail');

  ngOnInit(): void {
    void this.data.refresh();
  }
}
