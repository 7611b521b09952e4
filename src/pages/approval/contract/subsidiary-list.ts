/*
 * Lists the vehicles of a group, as plain text in the mode 'check' and otherwise with a form below
 * each one. Edits of the date and the place go straight into `formValues` through `change`.
 * Assigning or removing a vehicle is only announced through the outputs, and the owner has to act
 * on it. Each row keeps its index in the full list, because rows that are not live are hidden but
 * remain in the model.
 */
import { Component, computed, input, model, output } from '@angular/core';
import { FormPanel } from '@app/components/form/form-panel';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { Tapped } from '@app/components/page/tapped';
import { DateFormatPipe } from '@app/components/text/pipes';
import { columnName, isLive, type ContractMode, type DeliveryRow } from '@app/domain/contract/contract-row';
import type { FormField } from '@app/domain/form/form-field';
import { toOptions } from '@app/domain/select/options';

/** The vehicles of a group, and when and where each is handed over. */
@Component({
  selector: 'subsidiary-list',
  imports: [DateFormatPipe, EmptyListView, FormPanel, Tapped],
  template: `
    @if (type() === 'check' && !formValues().length) {
      <empty-list-view text="暂无数据" />
    }
    @for (row of rows(); track row.index) {
      <div class="vehicle">
        <b (tapped)="onSelectCart.emit(row.item)">{{ row.item.vehicle_vin || '暂无VIN' }}</b>
        <span (tapped)="onSelectCart.emit(row.item)">
          {{ row.item.vehicle_color || '暂无颜色' }}
          @if (row.item.vehicle_vin) {
            {{ row.item.real_deliver_time ? '已出库' : '未出库' }}
          }
        </span>
        @if (type() === 'check') {
          <small>计划交车日期:{{ row.item.plan_deliver_time | dateFormat: 'YYYY-MM-DD' }}</small>
          <small>交车地点:{{ row.item[place()] }}</small>
        } @else {
          <button type="button" (click)="onSelectCart.emit(row.item)">配车</button>
          @if (row.item.vehicle_vin) {
            <button type="button" class="remove" (click)="onDetail.emit(row)">删除</button>
          }
        }
      </div>
      @if (type() !== 'check') {
        <form-panel
          [fields]="fields()"
          [record]="withPlace(row.item)"
          (changed)="change(row.index, $event)"
        />
      }
    }
  `,
  styleUrl: './subsidiary-list.scss',
})
export class SubsidiaryItemComponent {
  readonly formValues = model<DeliveryRow[]>([]);
  readonly type = input<ContractMode>('check');
  /** Whether the place's column is named "deliver_address" and not "deliverAddress". */
  readonly isUnderline = input(false);

  /**
   * Comes from the 配车 button, but also from a tap on the VIN or the colour, in every mode.
   */
  readonly onSelectCart = output<DeliveryRow>();
  /**
   * Sent by the 删除 button, which is there only for a row with a VIN. The index is the place in
   * `formValues`.
   */
  readonly onDetail = output<{ item: DeliveryRow; index: number }>();

  /**
   * The name of the column in the records, used alike for reading, for the form field and for the
   * default below.
   */
  protected readonly place = computed(() => columnName('deliver_address', this.isUnderline()));
  /**
   * Numbered before filtering: if row 0 is not live, the first vehicle displayed has index 1, and
   * `change` still finds it.
   */
  protected readonly rows = computed(() =>
    this.formValues()
      .map((item, index) => ({ item, index }))
      .filter(({ item }) => isLive(item)),
  );
  protected readonly fields = computed((): FormField<DeliveryRow>[] => [
    { kind: 'date', key: 'plan_deliver_time', label: '交车时间' },
    { kind: 'select', key: this.place(), label: '交车地点', options: toOptions(['二级展场', '本店']) },
  ]);

  /**
   * Fills in the place for the form when it is missing or empty. This happens on a copy, so
   * `formValues` itself stays as it is.
   */
  protected withPlace(row: DeliveryRow): DeliveryRow {
    return { ...row, [this.place()]: row[this.place()] || '二级展场' };
  }

  /**
   * Makes a new list and a new object for the changed row; the other rows keep their identity. The
   * index must come from `rows`.
   */
  protected change(index: number, changes: DeliveryRow): void {
    this.formValues.update((rows) =>
      rows.map((row, place) => (place === index ? { ...row, ...changes } : row)),
    );
  }
}
