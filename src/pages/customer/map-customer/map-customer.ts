/*
 * Shows customers that the opener has already loaded and switches between two lists of them with a
 * menu. The menu sets `isAll`, `shown` picks the matching input, and a tap on a row opens the
 * customer's detail page. Nothing is loaded or filtered here.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { CustomerItemComponent } from '@app/components/customer/customer-item';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { ListFilterBarComponent, type ListFilterButton } from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';

/**
 * Customers that the opener hands over: all of them, or those without a place on the map. No page opens it: the
 * customer map shows `CountyCustomers`.
 */
@Component({
  selector: 'page-map-customer',
  imports: [PageHeader, CustomerItemComponent, EmptyListView, IonContent, ListFilterBarComponent, LongList],
  template: `
    <page-header title="客户列表">
      <list-filter-bar [buttons]="filterButtons" (menuChange)="isAll.set($event.value === 'all')"
    /></page-header>
    <ion-content>
      <customer-item
        *longList="let customer of shown(); for: isAll()"
        [customer]="customer"
        (click)="goDetail(customer)"
      />
      @if (!shown().length) {
        <empty-list-view />
      }
    </ion-content>
  `,
})
export class MapCustomerPage {
  private readonly pages = inject(PageOpener);

  /**
   * Both inputs start empty, so a list that the opener leaves out shows the empty view.
   */
  readonly customers = input<readonly CustomerListRow[]>([]);
  /** The customers without a place on the map. */
  readonly list = input<readonly CustomerListRow[]>([]);

  /**
   * The option marked as default has to agree with the first value of `isAll`, or the menu would
   * name the other list.
   */
  protected readonly filterButtons: ListFilterButton[] = [
    {
      type: 'menu',
      title: '所有客户',
      options: [
        { label: '所有客户', value: 'all', default: true },
        { label: '无定位信息客户', value: 'noPositioning' },
      ],
    },
  ];
  protected readonly isAll = signal(true);
  /**
   * `list` isn't worked out from `customers`: the opener has to pass both. Choosing
   * "noPositioning" makes `isAll` false and shows `list` as it came.
   */
  protected readonly shown = computed(() => (this.isAll() ? this.customers() : this.list()));

  protected goDetail(customer: CustomerListRow): Promise<void> {
    return this.pages.push('CustomerDetailPage', { customer });
  }
}
