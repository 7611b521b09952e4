/*
 * Loads the customer code lists once through `series` and turns the flat records into series that
 * carry their vehicles. Tapping a series sets `chosen`, which decides the vehicles on the right;
 * tapping a vehicle leaves with its `commonName`. Nothing is returned for a series alone.
 */
import { Component, inject, linkedSignal } from '@angular/core';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import { SysInfo } from '@app/core/server/sys-info';
import type { BaseVehicleName } from '@app/domain/customer/code-lists';
import { isSameValue } from '@app/domain/select/options';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses a vehicle's name: the series on the left, its vehicles on the right. */
@Component({
  selector: 'category-selection',
  imports: [PickRow, PickerFrame],
  template: `
    <picker-frame title="点击选择" [loader]="series" [isPaged]="false">
      @if (chosen(); as current) {
        <div class="columns">
          <div role="group" aria-label="车辆品系">
            @for (row of series.list(); track row.id) {
              <button pick-row [attr.aria-current]="row === current || null" (click)="chosen.set(row)">
                {{ row.commonName }}
              </button>
            }
          </div>
          <div role="group" aria-label="车辆名称">
            @for (vehicle of current.vehicles; track vehicle.id) {
              <button pick-row (click)="leave({ value: vehicle.commonName })">
                {{ vehicle.commonName }}
              </button>
            }
          </div>
        </div>
      }
    </picker-frame>
  `,
  styles: `
    .columns {
      display: grid;
      grid-template-columns: 1fr 2fr;
      height: 100%;

      > div {
        overflow-y: auto;
      }

      > :first-child {
        background: var(--ion-color-light);
      }
    }

    .columns > :first-child [aria-current] {
      background: #fff;
    }
  `,
})
export class CategorySelectionComponent {
  readonly leave = injectLeave<string>();
  private readonly sysInfo = inject(SysInfo);

  /** Only series that have vehicles. */
  protected readonly series = new ListLoader(async () => {
    // A response without this list counts as an empty one, and then no columns are drawn.
    const { baseVehicleName: names = [] } = await this.sysInfo.getCustomerBaseData();
    // Series and vehicles come in the same list. With a series of id 5 and two records whose
    // `parentId` is 5, one row with two vehicles results. A series to which no record points is
    // dropped, as it would leave the right side empty.
    const rows = names
      .filter(({ commonType }) => commonType === '车辆品系')
      .map((record) => ({ ...record, vehicles: names.filter((name) => isPartOf(name, record)) }))
      .filter(({ vehicles }) => vehicles.length);
    return { rows };
  });
  /**
   * Starts with the first series and returns to the first whenever the list changes, so it can't
   * keep a row from an earlier list. It is undefined while the list is empty, which the template
   * checks. The row itself is stored, since the template marks the current one by identity.
   */
  protected readonly chosen = linkedSignal(() => this.series.list().at(0));
}

function isPartOf({ parentId }: BaseVehicleName, { id }: BaseVehicleName): boolean {
  // Records without a parent are ruled out first, so they are never compared with an id.
  return !!parentId && isSameValue(parentId, id);
}
