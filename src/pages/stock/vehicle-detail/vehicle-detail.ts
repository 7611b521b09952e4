/*
 * Shows one vehicle from the row that the opener passes in, without a request of its own. The
 * facts are derived from that row and the vehicle mode. Without a row the page leaves on init, and
 * from a row the user can go on to the vehicle's conversions.
 */
import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronForward } from 'ionicons/icons';
import { PageHeader } from '@app/components/page/page-header';
import { VehicleItemComponent } from '@app/components/stock/vehicle-item';
import { ValueRow } from '@app/components/text/value-row';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { vehicleFacts } from '@app/domain/stock/vehicle-facts';
import type { AgeBasis, VehicleMode, VehicleStockRow } from '@app/domain/stock/vehicle-stock';

/** All that the list knows of one vehicle. */
@Component({
  selector: 'page-vehicle-detail',
  imports: [IonContent, IonIcon, PageHeader, ValueRow, VehicleItemComponent],
  templateUrl: './vehicle-detail.html',
  styleUrl: './vehicle-detail.scss',
})
export class VehicleDetailPage implements OnInit {
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  protected readonly opensIcon = chevronForward;

  readonly vehicle = input<VehicleStockRow>();
  readonly storageAgeType = input<AgeBasis>();
  readonly type = input<VehicleMode>();

  /**
   * Computed on first read, not when the field is set up, as the inputs aren't filled by then.
   */
  protected readonly facts = computed(() => vehicleFacts(this.vehicle()!, this.type()));

  ngOnInit(): void {
    if (!this.vehicle()) void this.leave({ fallback: 'VehicleListPage' });
  }

  protected goConversion(): Promise<void> {
    // An id of null is passed as undefined, which the conversion page answers by leaving at once.
    return this.pages.push('VehicleConversionPage', { vehicleId: this.vehicle()?.vehicle_id ?? undefined });
  }
}
