import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward } from 'ionicons/icons';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import type { MaintainerUser } from '@app/domain/customer/customer-list-row';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { AutoAvatarComponent } from './auto-avatar';
import { EmptyListView } from '../page/empty-list-view';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/**
 * Chooses who looks after a customer, by unit or from one list. Gives the user's row, or only whether all are meant
 * (`isAll` true) or the user alone (false).
 */
@Component({
  selector: 'select-maintainer-name',
  imports: [AutoAvatarComponent, EmptyListView, IonButton, IonIcon, PickerFrame, PickRow],
  templateUrl: './select-maintainer-name.html',
  styleUrl: './select-maintainer-name.scss',
})
export class SelectMaintainerNameComponent implements OnInit {
  private readonly api = inject(Api);
  protected readonly leave = injectLeave();
  protected readonly arrow = chevronForward;

  readonly title = input<string>();
  /** Grouped by unit, each unit closed at first. */
  readonly showDepartment = input<unknown>(true);

  private readonly users = signal<readonly MaintainerUser[]>([]);
  /** In the order in which they first appear. */
  protected readonly units = computed(() => {
    const units = new Map<string, MaintainerUser[]>();
    for (const user of this.users()) {
      units.set(user.unit_name, [...(units.get(user.unit_name) ?? []), user]);
    }
    return [...units].map(([name, members]) => ({ name, members }));
  });
  protected readonly opened = signal<readonly string[]>([]);

  async ngOnInit(): Promise<void> {
    try {
      // This reply is the bare list.
      const users = await this.api.get(ApiEndpoints.Crm.GetAllMaintenanceUser);
      if (Array.isArray(users)) this.users.set(users);
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  protected toggle(unit: string): void {
    this.opened.update((opened) =>
      opened.includes(unit) ? opened.filter((other) => other !== unit) : [...opened, unit],
    );
  }
}
