/*
 * Lists the records behind one figure of a sales report, with totals and the filters that suit the
 * list. The inputs fix the report, period, station and department; the seller, strain, level and
 * keyword are the changeable question held by AskedList. The layout number picks the columns,
 * filters and totals. On opening, the page first checks its inputs, then takes over a given seller
 * and loads; later choices alter one field of the question and load again.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { ListContent } from '@app/components/page/list-content';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { pickMaintainer } from '@app/components/staff/pick';
import { DataTable } from '@app/components/table/data-table';
import { AskedList } from '@app/core/lists/asked-list';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { SalesReports } from '@app/core/report/sales-reports';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import {
  filtersOf,
  listColumns,
  listTotals,
  strainsOf,
  type SellDetailLayout,
  type SellDetailRow,
} from '@app/domain/report/sales-list';
import type { SalesConditions } from '@app/domain/report/sales-question';

/**
 * Only the two menus carry a name, which is the condition they set. The seller button has none, as
 * it opens a picker instead.
 */
type FilterButton = ListFilterButton & { name?: 'vehicle_strain' | 'intent_level' };

/** The value of "all" in the menus. Nothing chosen asks for the same rows, but the menu then shows its own title. */
const all = '-1';
/**
 * The label adds a suffix to the value, so H is shown as H级 but sent as H.
 */
const levels = ['H', 'A', 'B', 'C', 'N'].map((value) => ({ label: `${value}级`, value }));

/** The records behind a figure of a sales report. */
@Component({
  selector: 'page-report-sell-detail',
  imports: [DataTable, IonFooter, IonToolbar, ListContent, ListFilterBarComponent, PageHeader, SearchField],
  templateUrl: './report-sell-detail.html',
  styleUrl: './report-sell-detail.scss',
})
export class ReportSellDetailPage implements OnInit {
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  private readonly reports = inject(SalesReports);
  private readonly session = inject(Session);

  readonly saleReportType = input<number>();
  /** A month, such as "2026-12", or a year. */
  readonly time = input<string>();
  readonly type = input<string>();
  readonly title = input('');
  readonly typeIndex = input<number | string>();
  readonly station_id = input<string>();
  readonly department_id = input<string>();
  readonly seller = input<string>();
  readonly month = input<number>();

  /**
   * The index may arrive as text, so "2" and 2 give the same layout. A missing index becomes NaN,
   * which matches no columns, and the table then gets an empty list.
   */
  private readonly layout = computed(() => Number(this.typeIndex()) as SellDetailLayout);
  protected readonly columns = computed(() => listColumns[this.layout()] ?? []);
  protected readonly filters = computed(() =>
    filtersOf(this.type() === 'report-sell', Number(this.saleReportType()), this.layout()),
  );

  protected readonly records = new AskedList<SellDetailRow, SalesConditions>({
    question: {},
    // The time and report type are certain here only because ngOnInit leaves before the first load
    // when they are missing. Station and department come from the inputs and can't be changed on
    // this page, whereas the keyword is sent as a condition on the reason.
    load: ({ seller, intent_level, vehicle_strain, keyword }) =>
      this.reports.list({
        period: this.time()!,
        month: this.month(),
        kind: this.saleReportType()!,
        conditions: {
          station_id: this.station_id(),
          department_id: this.department_id(),
          seller,
          intent_level,
          vehicle_strain,
          reason__like: keyword,
        },
      }),
  });
  /** Empty until an answer has come, because 0 would look like a real figure. */
  protected readonly totals = computed(() =>
    this.records.answered() ? listTotals(this.layout(), this.records.list()) : [],
  );

  private readonly strains = new Latest(async () => strainsOf(await this.catalogue.shortNames()));
  /**
   * Kept apart from the question, because the button needs a text even when no seller is set.
   */
  private readonly sellerText = signal('销售员');
  /**
   * Builds all the buttons, then picks those that the layout asks for. It reads the question, so a
   * choice marks its button at once, and the strain menu fills up when the catalogue has answered.
   */
  protected readonly buttons = computed((): FilterButton[] => {
    const { seller, vehicle_strain, intent_level } = this.records.question();
    const strains = (this.strains.value() ?? []).map((strain) => ({ label: strain, value: strain }));
    const buttons: Partial<Record<string, FilterButton>> = {
      seller: { type: 'button', title: this.sellerText(), isChosen: !!seller },
      strain: {
        type: 'menu',
        name: 'vehicle_strain',
        title: '品系',
        isChosen: !!vehicle_strain,
        options: [{ label: '全部品系', value: all }, ...strains],
      },
      level: {
        type: 'menu',
        name: 'intent_level',
        title: '级别',
        isChosen: !!intent_level,
        options: [{ label: '全部级别', value: all }, ...levels, { label: '失效', value: '失效' }],
      },
    };
    // The filters decide both which buttons appear and their order. A filter without a button
    // here, being absent from the record, adds nothing.
    return this.filters().flatMap((filter) => buttons[filter] ?? []);
  });

  async ngOnInit(): Promise<void> {
    // A report type of 0 counts as missing too. Returning here keeps the list from being loaded
    // without the values its request relies on.
    if (!this.saleReportType() || !this.time() || !this.type() || !this.title()) {
      await this.leave({ fallback: 'ReportSellPage' });
      return;
    }
    this.strains.prepare();
    // A seller from the inputs counts only if the seller button is shown; otherwise the rows would
    // be narrowed by a choice the user can neither see nor undo.
    const seller = this.filters().includes('seller') ? this.seller() : undefined;
    if (seller) this.sellerText.set(seller);
    await this.records.change({ seller });
  }

  protected async choose({ target: { name }, value }: MenuChange<FilterButton>): Promise<void> {
    // Choosing level A sets intent_level to A, and choosing "all" sets it to undefined, which
    // lifts the condition. The name is present because only the two menus lead here.
    await this.records.change({ [name!]: value === all ? undefined : String(value) });
  }

  protected async chooseSeller(): Promise<void> {
    const choice = await pickMaintainer(this.pages, { title: '选择销售员', showDepartment: false });
    // Closing the picker without a choice leaves the seller and the rows as they are.
    if (!choice) return;
    const own = this.session.user()?.extend.userName;
    // The picker gives either an answer with isAll or a person. With isAll true no seller is set,
    // with isAll false it is the user's own name, and for a person it is that person's name, where
    // null becomes undefined.
    const seller = 'isAll' in choice ? (choice.isAll ? undefined : own) : (choice.user_name ?? undefined);
    this.sellerText.set(seller ?? '全部销售员');
    await this.records.change({ seller });
  }
}
