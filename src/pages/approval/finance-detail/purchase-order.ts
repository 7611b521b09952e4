import { Component, computed, input, signal } from '@angular/core';
import { TabBarComponent, type TabKey } from '@app/components/page/tab-bar';
import { DataTable } from '@app/components/table/data-table';
import { ValueRow } from '@app/components/text/value-row';
import { buildStruct } from '@app/domain/approval/build-struct';
import { purchaseOrderModule } from '@app/domain/approval/document-kinds';
import { rowsOf, type DocumentRecord } from '@app/domain/approval/field-config';
import {
  quantityColumns,
  readLine,
  type PurchaseOrderReference,
} from '@app/domain/approval/finance-document';
import { purchaseOrderLayout } from '@app/domain/approval/purchase-order-layout';

/** An order of vehicles, with the figures that show whether they are needed. */
@Component({
  selector: 'purchase-order',
  imports: [DataTable, TabBarComponent, ValueRow],
  templateUrl: './purchase-order.html',
  styleUrl: './purchase-order.scss',
})
export class PurchaseOrder {
  readonly order = input.required<DocumentRecord>();
  /** Comes later than the order itself. */
  readonly reference = input<PurchaseOrderReference>();

  protected readonly tabs = [
    { key: 'outline', title: '概要' },
    { key: 'detail', title: '详细信息' },
  ];
  protected readonly currentTabKey = signal<TabKey>('outline');
  protected readonly layout = purchaseOrderLayout;
  protected readonly fields = buildStruct(purchaseOrderModule);
  protected readonly conversions = computed(
    () => this.reference()?.vehicle_purchase_order_conversion ?? rowsOf(this.order(), 'chargeDetail'),
  );
  protected readonly stations = computed(() => {
    const reference = this.reference();
    return reference && (reference.orderReference ?? []);
  });
  protected readonly readLine = readLine;
  protected readonly tables = new Map(
    purchaseOrderLayout.sections.flatMap(({ tables = [] }) =>
      tables.map((table) => [table, quantityColumns(table)]),
    ),
  );
}
