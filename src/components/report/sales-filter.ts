/*
 * Turns choices on a filter bar into partial changes of a sales question. The question stays
 * outside: this class reads it from `question` and emits only the keys that change, with undefined
 * for a condition that is dropped. Station, department and seller depend on each other in that
 * order, so a change higher up clears what lies below it. Two things are kept here and not in the
 * question: the last chosen station, which narrows the departments and sellers, and the text on
 * the seller button.
 */
import { Component, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { Customers } from '@app/core/customer/customers';
import { PageOpener } from '@app/core/navigation/page-opener';
import { SalesReports } from '@app/core/report/sales-reports';
import { Latest } from '@app/core/server/latest';
import { SysInfo } from '@app/core/server/sys-info';
import type { DepartmentRecord } from '@app/domain/company/organisation';
import type { SalesQuestion } from '@app/domain/report/sales-question';
import { isSameValue, toOptions } from '@app/domain/select/options';
import { derive } from '@app/domain/server/answer';
import { today } from '@app/domain/time/days';
import { ListFilterBarComponent, type ListFilterButton, type MenuChange } from '../page/list-filter-bar';
import { pickOption } from '../picker/pick';

/**
 * The date and seller buttons carry no `name`; in `choose` it tells the station menu from the
 * department menu.
 */
type FilterButton = ListFilterButton & { name?: 'station_id' | 'department_id' };

/**
 * Stands for "no condition" in the station and department menus. `choose` turns it into undefined,
 * so it never reaches the question. The seller list uses null for the same purpose.
 */
const all = '-1';
const allSellers = '所有销售员';
/** The index of the department menu among the buttons. */
const departmentPlace = 2;

/** Filters a sales report by month or year, station and department, and a yearly report also by seller. */
@Component({
  selector: 'sales-filter',
  imports: [ListFilterBarComponent],
  template: `
    <list-filter-bar
      [buttons]="buttons()"
      (optionsWanted)="retry()"
      (selectChange)="choosePeriod($event.value)"
      (menuChange)="choose($event)"
      (buttonClick)="chooseSeller()"
    />
  `,
})
export class SalesFilter {
  private readonly pages = inject(PageOpener);
  private readonly customers = inject(Customers);
  private readonly reports = inject(SalesReports);
  private readonly sysInfo = inject(SysInfo);
  /**
   * Needed because the department menu has to be set back from code when the station changes.
   */
  private readonly bar = viewChild.required<ListFilterBarComponent<FilterButton>>(ListFilterBarComponent);

  readonly unit = input.required<'month' | 'year'>();
  readonly question = input.required<SalesQuestion>();
  readonly changed = output<Partial<SalesQuestion>>();

  private readonly stations = new Latest(() => this.reports.stations());
  private readonly departments = new Latest(() => this.sysInfo.getDepartments());
  private readonly sellers = new Latest(() => this.customers.maintainers());

  /**
   * The station chosen last. Its departments and sellers are offered, even after the user has gone back to all
   * stations.
   */
  private readonly station = signal<string | undefined>(undefined);
  /**
   * Empty until a station has been chosen, so the department menu then offers only its first
   * entry.
   */
  private readonly ownDepartments = computed((): readonly DepartmentRecord[] => {
    const station = this.station();
    return (this.departments.value() ?? []).filter(
      (unit) => station !== undefined && isSameValue(unit.default_station, station),
    );
  });
  /**
   * Sellers are matched to departments by `unit_name`, while the question holds a `unit_id`, so
   * the chosen department is first translated into its name. Without a chosen department, all
   * units of the station count.
   */
  private readonly sellerOptions = derive(this.sellers, (sellers) => {
    const { department_id } = this.question();
    const units = this.ownDepartments()
      .filter(({ unit_id }) => !department_id || isSameValue(unit_id, department_id))
      .map(({ unit_name }) => unit_name);
    // Before any station is chosen there are no own departments to go by, so the units are taken
    // from the sellers themselves.
    const groups = this.station() === undefined ? sellers.map(({ unit_name }) => unit_name) : units;
    // The set keeps a unit that occurs twice from listing its sellers twice. Sellers of units A,
    // B, A come out as first, third, second: grouped by unit, in the order in which the units
    // first appear.
    const names = [...new Set(groups)].flatMap((group) =>
      sellers.filter(({ unit_name }) => unit_name === group).map(({ user_name }) => user_name ?? ''),
    );
    return [{ label: allSellers, value: null }, ...toOptions(names)];
  });
  /**
   * The picked name is kept for display, and it has to change wherever the seller is set or
   * cleared.
   */
  private readonly sellerText = signal('销售员');

  protected readonly buttons = computed((): FilterButton[] => {
    const { station_id, department_id, seller } = this.question();
    // The period reaches from ten years back to the end of this year: in 2024, from 2014-01-01 to
    // 2024-12-31.
    const year = Number(today().slice(0, 4));
    // The order matters: `departmentPlace` counts on the department menu being third. The seller
    // button comes last, so its absence from a monthly report shifts nothing.
    return [
      {
        type: 'date',
        displayFormat: this.unit() === 'month' ? 'YYYY-MM' : 'YYYY',
        min: `${year - 10}-01-01`,
        max: `${year}-12-31`,
      },
      {
        type: 'menu',
        name: 'station_id',
        title: '站点',
        isChosen: !!station_id,
        options: [
          { label: '全部站点', value: all },
          ...(this.stations.value() ?? []).map((station) => ({
            label: station.station_name ?? '',
            value: station.station_id,
          })),
        ],
      },
      {
        type: 'menu',
        name: 'department_id',
        title: '部门',
        isChosen: !!department_id,
        options: [
          { label: '所有部门', value: all },
          ...this.ownDepartments().map(({ unit_name, unit_id }) => ({ label: unit_name, value: unit_id })),
        ],
      },
      ...(this.unit() === 'year'
        ? [{ type: 'button' as const, title: this.sellerText(), isChosen: !!seller }]
        : []),
    ];
  });

  constructor() {
    // The sellers are left out here, as they are asked for only when the seller button is tapped.
    for (const list of [this.stations, this.departments]) list.prepare();
  }

  protected retry(): void {
    for (const list of [this.stations, this.departments]) list.retry();
  }

  /**
   * Keeps only the parts that the unit needs: ['2024', '05'] becomes "2024-05" for a month and
   * "2024" for a year.
   */
  protected choosePeriod(parts: string[]): void {
    this.changed.emit({ period: parts.slice(0, this.unit() === 'month' ? 2 : 1).join('-') });
  }

  protected choose({ target: { name }, value }: MenuChange<FilterButton>): void {
    const chosen = value === all ? undefined : String(value);
    if (name === 'station_id') {
      // Going back to all stations leaves the signal alone, so the question loses its station but
      // the narrower menus stay.
      if (chosen) this.station.set(chosen);
      // The old department may belong to another station. Emitting undefined clears it in the
      // question, and this call resets the choice in the bar.
      this.bar().setValue(departmentPlace, all);
      this.changed.emit({ station_id: chosen, department_id: undefined, seller: undefined });
    } else {
      this.changed.emit({ department_id: chosen, seller: undefined });
    }
    // Both branches have dropped the seller, so the button must stop showing the old name.
    this.sellerText.set(allSellers);
  }

  protected async chooseSeller(): Promise<void> {
    this.sellers.retry();
    const chosen = this.question().seller ?? null;
    const option = await pickOption(this.pages, this.sellerOptions, chosen, '选择销售员');
    // No option means that nothing was picked, and everything stays as it was. Picking all sellers
    // does give an option, whose value is null, and so passes this check.
    if (!option) return;
    this.sellerText.set(option.label);
    this.changed.emit({ seller: option.value === null ? undefined : String(option.value) });
  }
}
