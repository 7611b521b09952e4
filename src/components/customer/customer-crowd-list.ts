import { Component, DestroyRef, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { CustomerGroups } from '@app/core/customer/customer-groups';
import { injectLeave } from '@app/core/navigation/page-opener';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import type { CustomerGroup } from '@app/domain/customer/customer-group';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses the group that a customer belongs to: its record, or one with empty texts for none. */
@Component({
  selector: 'customer-crowd-list',
  imports: [IonButton, PickRow, PickerFrame],
  template: `
    <picker-frame title="客户群列表">
      <ion-button slot="end" (click)="leave({ value: none })">清除</ion-button>
      @for (group of list(); track $index) {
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
  readonly leave = injectLeave<CustomerGroup>();
  readonly customerGroupId = input<string | null>('');

  protected readonly list = signal<readonly CustomerGroup[]>([]);
  protected readonly none: CustomerGroup = { customer_group_name: '', customer_group_id: '' };

  constructor() {
    const done = inject(LoadingIndicator).show();
    inject(DestroyRef).onDestroy(done);
    // Without groups there is still "清除", so a failure needs no word.
    inject(CustomerGroups)
      .list()
      .then((groups) => this.list.set(groups))
      .catch(() => undefined)
      .finally(done);
  }
}
