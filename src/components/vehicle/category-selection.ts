import { Component, computed, DestroyRef, inject, linkedSignal } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import type { BaseVehicleName } from '@app/domain/customer/code-lists';
import { isSameValue } from '@app/domain/select/options';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses a vehicle's name: the series on the left, its vehicles on the right. */
@Component({
  selector: 'category-selection',
  imports: [PickRow, PickerFrame],
  template: `
    <picker-frame title="点击选择">
      <div class="columns">
        <div role="group" aria-label="车辆品系">
          @for (series of intentLevelConfig(); track series.id) {
            <button
              pick-row
              [attr.aria-current]="series === parentValue() || null"
              (click)="parentValue.set(series)"
            >
              {{ series.commonName }}
            </button>
          }
        </div>
        <div role="group" aria-label="车辆名称">
          @for (vehicle of setChildren(); track vehicle.id) {
            <button pick-row (click)="leave({ value: vehicle.commonName })">{{ vehicle.commonName }}</button>
          }
        </div>
      </div>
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

  private readonly baseData = new Latest(() => this.sysInfo.getCustomerBaseData());
  private readonly names = computed(() => this.baseData.value()?.baseVehicleName ?? []);

  protected readonly intentLevelConfig = computed(() =>
    this.names().filter(
      (record) => record.commonType === '车辆品系' && this.names().some((name) => isPartOf(name, record)),
    ),
  );
  protected readonly parentValue = linkedSignal(
    (): BaseVehicleName | undefined => this.intentLevelConfig()[0],
  );
  protected readonly setChildren = computed(() => {
    const series = this.parentValue();
    return series ? this.names().filter((name) => isPartOf(name, series)) : [];
  });

  constructor() {
    const done = inject(LoadingIndicator).show('加载中');
    inject(DestroyRef).onDestroy(done);
    void this.baseData.refresh().finally(done);
  }
}

function isPartOf({ parentId }: BaseVehicleName, { id }: BaseVehicleName): boolean {
  return !!parentId && isSameValue(parentId, id);
}
