/*
 * Runs the searchable vehicle list with its menus, filter, totals and history. One question object
 * holds the mode, age basis, order and filter; menu and filter choices alter it, and the list
 * turns it into pages of rows and totals. The filter choices are loaded separately and go along
 * with each request. Opening a row stores it in the shared viewed list before the detail page is
 * pushed.
 */
import { Component, computed, inject } from '@angular/core';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { arrowDown, arrowUp, carOutline, funnelOutline, navigateOutline } from 'ionicons/icons';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { LongList } from '@app/components/page/long-list';
import { openFilter } from '@app/components/page/open-filter';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { VehicleItemComponent } from '@app/components/stock/vehicle-item';
import { VehicleListFilterComponent } from '@app/components/stock/vehicle-list-filter';
import { FigureLines } from '@app/components/text/figure-lines';
import { AskedList } from '@app/core/lists/asked-list';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { soon } from '@app/core/server/transport';
import { VehicleStocks } from '@app/core/stock/vehicle-stocks';
import { Work } from '@app/core/ui/work';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import { withoutEmpty } from '@app/domain/server/conditions';
import {
  defaultVehicleFilter,
  readTotals,
  type VehicleQuestion,
  type VehicleStockCondition,
  type VehicleStockRow,
} from '@app/domain/stock/vehicle-stock';

/**
 * Stands in wherever the choices haven't been loaded, so that callers needn't handle undefined.
 */
const noChoices: VehicleStockCondition = { vehicleWarehouse: [] };

/**
 * Plain buttons have no name. Menus need one, because it is the key of the question that their
 * value is written to.
 */
type Button = ListFilterButton & { name?: 'type' | 'storageAgeType' | 'order' };

/**
 * The options marked as default must agree with the question that the list starts with: stock,
 * storageAgeInvoice and desc. Otherwise the bar would show a choice that the rows don't follow.
 */
const menus: Button[] = [
  {
    type: 'menu',
    name: 'type',
    title: '车辆状态',
    options: [
      { label: '在库车辆', value: 'stock', icon: carOutline, default: true },
      { label: '在途车辆', value: 'onway', icon: navigateOutline },
      { label: '订单车辆', value: 'order', icon: carOutline },
    ],
  },
  {
    type: 'menu',
    name: 'storageAgeType',
    title: '库龄',
    options: [
      { label: '开票库龄', value: 'storageAgeInvoice', icon: navigateOutline, default: true },
      { label: '入库库龄', value: 'storageAgeStock', icon: carOutline },
    ],
  },
  {
    type: 'menu',
    name: 'order',
    title: '排序',
    options: [
      { label: '升序', value: 'asc', icon: arrowUp },
      { label: '降序', value: 'desc', icon: arrowDown, default: true },
    ],
  },
  { type: 'button', title: '最近查看' },
];

/** The company's vehicles: in stock, on their way or ordered. */
@Component({
  selector: 'page-vehicle-list',
  imports: [
    FigureLines,
    IonFooter,
    IonToolbar,
    ListContent,
    ListFilterBarComponent,
    LongList,
    PageHeader,
    SearchField,
    VehicleItemComponent,
  ],
  templateUrl: './vehicle-list.html',
})
export class VehicleListPage {
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly pages = inject(PageOpener);
  private readonly stocks = inject(VehicleStocks);
  private readonly work = new Work();

  protected readonly vehicles = new AskedList({
    question: { type: 'stock', storageAgeType: 'storageAgeInvoice', order: 'desc' } as VehicleQuestion,
    // The first page stores the promise before waiting for it, so totals asked for meanwhile wait
    // for the same choices. Page 2 and later reuse it, even if fuller choices have arrived since,
    // as a different condition in mid-list could skip or repeat rows.
    load: async (question, pageNo) => {
      if (pageNo === 1) this.usedChoices = this.known();
      return this.stocks.list(question, await this.usedChoices, pageNo);
    },
    totals: async (question) => this.stocks.totals(question, await this.usedChoices),
    idOf: ({ vehicle_id }) => vehicle_id,
  });
  /** Changes as soon as the user chooses something, so rows that show already are drawn anew at once. */
  protected readonly question = this.vehicles.question;
  /**
   * How the totals are read depends on the mode, so this follows both the question and the loaded
   * totals.
   */
  protected readonly totals = computed(() => readTotals(this.question().type, this.vehicles.totals()));

  /** What vehicles can be filtered by. */
  private readonly choices = new Latest(() => this.catalogue.condition());
  /** The choices with which the first page was asked for. Its further pages and totals need the same ones. */
  private usedChoices = Promise.resolve(noChoices);

  /**
   * Rebuilt with the question, so the filter button is marked as chosen just while a filter
   * differs from the standard one. onButton tells the two plain buttons apart by title, so a
   * changed title must be changed there too.
   */
  protected readonly filterButtons = computed((): Button[] => [
    ...menus,
    { type: 'button', title: '筛选', icon: funnelOutline, isChosen: !!this.question().filter },
  ]);

  constructor() {
    // Started here and not in a field, because loading uses `choices` and `usedChoices`, which are
    // set up after the list.
    void this.vehicles.renew();
  }

  /** The first filter consists of choices, but if they can't be loaded soon, the rows do without them. */
  private async known(): Promise<VehicleStockCondition> {
    // Once loaded, the choices are returned without a new request. If they arrive too late for
    // this first page, the next first page picks them up.
    if (!this.choices.value()) await soon(this.choices.refresh());
    return this.choices.value() ?? noChoices;
  }

  /** The kind of age and the order matter only for vehicles in stock, so for others they are only noted. */
  protected onMenuChange({ target, value }: MenuChange<Button>): void {
    // The menu's name is the key to change: name 'order' with value 'asc' gives { order: 'asc' }.
    const change: Partial<VehicleQuestion> = { [target.name!]: value };
    // The mode is looked at before the change. With 'onway' showing, choosing 'asc' is only noted,
    // while choosing 'stock' is a change of type and goes through.
    if (target.name === 'type' || this.question().type === 'stock') void this.vehicles.change(change);
    else this.vehicles.note(change);
  }

  protected async onButton({ title }: Button): Promise<void> {
    if (title === '最近查看') return this.pages.push('VehicleHistoryPage');
    // The filter can't be offered without its choices, so here, unlike for the rows, nothing opens
    // if they can't be had.
    if (!(await this.work.has(this.choices))) return;
    const conditionConfig = this.choices.value() ?? noChoices;
    const standard = defaultVehicleFilter(conditionConfig);
    // No filter in the question means the standard one, so the filter page begins with that.
    const { filter = standard, type } = this.question();
    const parameters = { conditionConfig, type };
    const changed = await openFilter(this.pages, VehicleListFilterComponent, filter, parameters);
    if (!changed) return;
    // Compared as text, so the order of the keys counts as well as their values.
    const isStandard = JSON.stringify(withoutEmpty({ ...changed })) === JSON.stringify(standard);
    // A filter equal to the standard one is stored as undefined. That unmarks the filter button
    // and lets the next opening start from the standard again.
    await this.vehicles.change({ filter: isStandard ? undefined : changed });
  }

  protected goDetail(vehicle: VehicleStockRow): Promise<void> {
    // The mode and age basis are stored beside the row, so the history can show it the same way
    // after the list has moved on to another question.
    const { storageAgeType, type } = this.question();
    const entry = { vehicle, storageAgeType, type };
    this.stocks.viewed.add(entry);
    return this.pages.push('VehicleDetailPage', entry);
  }
}
