/*
 * Draws a vehicle in one of two layouts, chosen by `type`. For `order` it shows a quantity and the
 * dates between which the order is valid; for any other type it shows the status, the place and
 * `underpan_no`. Without a type nothing is drawn. `style` and `place` serve the second layout and
 * follow the inputs.
 */
import { Component, computed, input } from '@angular/core';
import { isGiven } from '@app/domain/server/records';
import type { AgeBasis, VehicleMode, VehicleStockRow } from '@app/domain/stock/vehicle-stock';

/**
 * CSS classes by the exact text of `realStatus`.
 */
const styles: Record<string, string> = { 未订购: 'free', 已订购: 'ordered', 在途: 'coming' };

/** A vehicle in a list. `type` determines which facts are shown, and the list decides what a tap does. */
@Component({
  selector: 'vehicle-item',
  template: `
    @let row = vehicle();
    @if (type()) {
      <button type="button">
        <span class="name">{{ row.vehicle_strain || '未知' }} / {{ row.vehicle_vno }}</span>
        <span class="colour">{{ row.vehicle_color || '未知' }}</span>
        @if (type() === 'order') {
          <span class="line">
            <span class="quantity">{{ isGiven(row.quantity) ? row.quantity : '未知' }}台</span>
            <span>有效日期 : {{ row.start_date?.slice(0, 10) }} 至 {{ row.end_date?.slice(0, 10) }}</span>
          </span>
        } @else {
          <span class="line">
            <span
              ><b [class]="style()">{{ row.realStatus }}</b> {{ place() }}</span
            >
            <span>{{ row.underpan_no || '未知' }}</span>
          </span>
        }
      </button>
    }
  `,
  styleUrl: './vehicle-item.scss',
})
export class VehicleItemComponent {
  readonly vehicle = input.required<VehicleStockRow>();
  /**
   * If this isn't set, `place` leaves out the warehouse and the days.
   */
  readonly storageAgeType = input<AgeBasis>();
  readonly type = input<VehicleMode>();

  /**
   * Templates can only call members of their class, so the imported function is repeated here.
   */
  protected readonly isGiven = isGiven;
  /**
   * A missing or unlisted status gives an empty class name instead of `undefined`.
   */
  protected readonly style = computed(() => styles[this.vehicle().realStatus ?? ''] ?? '');

  /** The vehicle's warehouse, its days in stock, and how many vehicles are on their way. */
  protected readonly place = computed(() => {
    const { warehouse_name, stock_age, invoice_age, station_name, OnWayQty } = this.vehicle();
    // In stock mode with `storageAgeStock`, warehouse A, age 12, station B and 3 vehicles on their
    // way, the result is "A / 12天 B / 3台".
    const parts: string[] = [];
    if (this.type() === 'stock' && this.storageAgeType() === 'storageAgeStock')
      parts.push(`${warehouse_name ?? ''} / ${stock_age ?? ''}天`);
    // Without an invoice age, the warehouse stands alone, with no slash or unit after it.
    if (this.type() === 'stock' && this.storageAgeType() === 'storageAgeInvoice')
      parts.push(
        isGiven(invoice_age) ? `${warehouse_name ?? ''} / ${invoice_age}天` : (warehouse_name ?? ''),
      );
    // This part doesn't depend on `type` or on the kind of age.
    if (isGiven(OnWayQty)) parts.push(`${station_name ?? ''} / ${OnWayQty}台`);
    return parts.join(' ');
  });
}
