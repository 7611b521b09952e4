/*
 * Lists insurance companies in a picker and leaves with the tapped row as a whole. The frame works
 * with the `ListLoader`, whose function turns the search text into a request.
 */
import { Component, inject, input } from '@angular/core';
import { Contracts } from '@app/core/contract/contracts';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { InsuranceCompanyRow } from '@app/domain/contract/insurer';
import { LongList } from '../page/long-list';
import { PickRow } from '../picker/pick-row';
import { PickerFrame } from '../picker/picker-frame';

/** Chooses an insurance company of a station. */
@Component({
  selector: 'insurance-list',
  imports: [LongList, PickerFrame, PickRow],
  template: `
    <picker-frame
      title="选择保险公司"
      placeholder="名称"
      [loader]="insurers"
      [isPaged]="false"
      [searchesQuietly]="true"
    >
      <button *longList="let row of insurers.list()" pick-row (click)="leave({ value: row })">
        {{ row.object_name }}
      </button>
    </picker-frame>
  `,
})
export class InsuranceListComponent {
  private readonly contracts = inject(Contracts);
  readonly leave = injectLeave<InsuranceCompanyRow>();

  /**
   * An empty text means that no station is given.
   */
  readonly stationId = input('');

  /**
   * Gives all rows in one go, in keeping with `isPaged` being false, and ignores its first
   * argument. `answered()` tells the first load from later ones: without a station the first one
   * sends no request.
   */
  protected readonly insurers = new ListLoader<InsuranceCompanyRow>(async (_, keyword) => {
    // Without a station, the list stays empty until the user searches.
    if (!this.stationId() && !this.insurers.answered()) return { rows: [] };
    return { rows: await this.contracts.insurers(this.stationId(), keyword) };
  });
}
