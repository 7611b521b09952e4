import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { CustomerGroups } from '@app/core/customer/customer-groups';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { CustomerGroup } from '@app/domain/customer/customer-group';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses the group that a customer belongs to. Gives its record; "清除" gives a record with empty texts. */
@Component({
  selector: 'customer-crowd-list',
  imports: [IonButton, PickRow, PickerFrame],
  template: `
    <picker-frame title="客户群列表" [loader]="groups" [isPaged]="false">
      <ion-button slot="end" (click)="leave({ value: none })">清除</ion-button>
      @for (group of groups.list(); track $index) {
        <button
          pick-row
          [attr.aria-current]="group.customer_group_id === customerGroupId() || null"
          (click)="leave({ value: group })"
        >
          {{ group.customer_group_name }}
        </button>
      }
    </picker-frame>
  `,
})
export class CustomerCrowdListComponent {
  private readonly customerGroups = inject(CustomerGroups);
  readonly leave = injectLeave<CustomerGroup>();
  readonly customerGroupId = input<string | null>('');

  protected readonly groups = new ListLoader(async () => ({ rows: await this.customerGroups.list() }));
  protected readonly none: CustomerGroup = { customer_group_name: '', customer_group_id: '' };
}
