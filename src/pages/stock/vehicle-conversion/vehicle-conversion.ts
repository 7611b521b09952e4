/*
 * Shows the conversions of one vehicle, whose id comes in as an input. On init the page either
 * asks the stock service for them or, without a usable id, leaves again. The template draws a card
 * for each conversion and hands the request itself to the answer view unless its result is empty.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { AnswerView } from '@app/components/page/answer-view';
import { PageHeader } from '@app/components/page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { VehicleStocks } from '@app/core/stock/vehicle-stocks';
import { ConversionCard } from './conversion-card';

/** What was converted on a vehicle. */
@Component({
  selector: 'page-vehicle-conversion',
  imports: [AnswerView, ConversionCard, IonContent, PageHeader],
  template: `
    <page-header title="改装明细" />
    <ion-content>
      @for (item of conversions.value(); track $index) {
        <conversion-card class="card" [item]="item" />
      }
      @if (!conversions.empty()) {
        <answer-view [state]="conversions" />
      }
    </ion-content>
  `,
  styles: 'ion-content { --background: var(--ion-color-light); }',
})
export class VehicleConversionPage implements OnInit {
  private readonly leave = injectLeave();
  private readonly stocks = inject(VehicleStocks);

  readonly vehicleId = input<string>();
  /**
   * The id is read when the request runs, because the input has no value yet while the fields are
   * set up.
   */
  protected readonly conversions = new Latest(() => this.stocks.conversionsOf(this.vehicleId()!));

  ngOnInit(): void {
    // A missing id, '' and '0' all become 0 here and leave the page.
    if (Number(this.vehicleId() || 0) !== 0) void this.conversions.refresh();
    else void this.leave({ fallback: 'VehicleListPage' });
  }
}
