import { Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward } from 'ionicons/icons';
import { Customers } from '@app/core/customer/customers';
import { injectLeave } from '@app/core/navigation/page-opener';
import { ListLoader } from '@app/core/lists/list-loader';
import type { MaintainerUser } from '@app/domain/customer/customer-list-row';
import type { MaintainerChoice } from '@app/domain/customer/maintainer';
import { AutoAvatarComponent } from './auto-avatar';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/**
 * Chooses a colleague who looks after customers, grouped by unit or from one list. Gives the colleague's row, or only
 * `isAll`: true for everybody, false for the user himself.
 */
@Component({
  selector: 'select-maintainer-name',
  imports: [AutoAvatarComponent, IonButton, IonIcon, PickerFrame, PickRow],
  templateUrl: './select-maintainer-name.html',
  styleUrl: './select-maintainer-name.scss',
})
export class SelectMaintainerNameComponent {
  private readonly service = inject(Customers);
  readonly leave = injectLeave<MaintainerChoice>();
  protected readonly arrow = chevronForward;

  readonly title = input<string>();
  /** Whether the colleagues are grouped by unit. The groups are closed at first. */
  readonly showDepartment = input<unknown>(true);

  protected readonly users = new ListLoader(async () => ({ rows: await this.service.maintainers() }));
  /** The units, in the order in which they first appear. */
  protected readonly units = computed(() => {
    const units = new Map<string, MaintainerUser[]>();
    for (const user of this.users.list()) {
      const unit = user.unit_name || '其他';
      units.set(unit, [...(units.get(unit) ?? []), user]);
    }
    return [...units].map(([name, members]) => ({ name, members }));
  });
  protected readonly opened = signal<readonly string[]>([]);

  protected toggle(unit: string): void {
    this.opened.update((opened) =>
      opened.includes(unit) ? opened.filter((other) => other !== unit) : [...opened, unit],
    );
  }
}
