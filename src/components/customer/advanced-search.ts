/*
 * Collects the conditions for a customer search in a copy of what the opener gave. Chips for the
 * dates, a maintainer and a department all end in `change`, which merges them into `search`. The
 * chosen chips are kept beside it in `chips`, since the conditions hold only the resulting days.
 * `confirm` gives both back, so that the opener can pass them in again next time.
 */
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Session } from '@app/core/session/session';
import { chooseMaintainer } from '@app/domain/customer/maintainer';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import type { Condition } from '@app/domain/server/conditions';
import { dateRange, withTimes, type DatePreset, type DateRange } from '@app/domain/time/date-range';
import { dayOf } from '@app/domain/time/days';
import { ChoiceButton } from '../form/choice-button';
import { DateField } from '../form/date-field';
import { FormRow } from '../form/form-row';
import { ItemSelectorComponent } from '../form/item-selector';
import { UnitSelect } from '../form/unit-select';
import { PageHeader } from '../page/page-header';
import { pickMaintainer } from '../staff/pick';
import { pickTimeRange } from './pick';

/** Which chip is chosen in each row of dates. */
export type DateChoices = Partial<Record<'createTime' | 'realBackDate' | 'signDate', string[]>>;

/** The result of "查询". */
export interface AdvancedSearch {
  data: Condition;
  dateType: DateChoices;
}

const custom = '自定义';

/**
 * `column` is the stem of the conditions and `choice` the key under which the chip is remembered.
 * The two don't have to resemble each other: 最近跟进 searches `plan_back_time` but is remembered as
 * `realBackDate`.
 */
const rows: {
  title: string;
  column: string;
  choice: keyof DateChoices;
  presets: (DatePreset | typeof custom)[];
}[] = [
  {
    title: '创建日期',
    column: 'create_time',
    choice: 'createTime',
    presets: ['今天', '本周', '本月', custom],
  },
  {
    title: '最近跟进',
    column: 'plan_back_time',
    choice: 'realBackDate',
    presets: ['一年前', '半年前', '三个月前', '一个月前', '今天', '本周', '本月', custom],
  },
  {
    title: '最近购车',
    column: 'last_sign_time',
    choice: 'signDate',
    presets: ['三年前', '一年前', '半年前', '一个月前', '三天内', '本周', '本月', '本年', custom],
  },
];

/** The conditions for a row's first and last day. */
interface DateColumns {
  choice: keyof DateChoices;
  from: string;
  to: string;
}

/** Searches the own customers by dates, maintainer and department. */
@Component({
  selector: 'advanced-search',
  imports: [
    ChoiceButton,
    DateField,
    FormRow,
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    ItemSelectorComponent,
    PageHeader,
    UnitSelect,
  ],
  templateUrl: './advanced-search.html',
  styleUrl: './advanced-search.scss',
})
export class AdvancedSearchComponent {
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  readonly leave = injectLeave<AdvancedSearch>();

  readonly value = input.required<Condition>();
  readonly dateTime = input<DateChoices>({});
  readonly skipLevel = input(false);

  /** A copy: the opener gets the conditions only by "查询". */
  protected readonly search = linkedSignal(() => structuredClone(this.value()));
  /**
   * A deep copy, since the chips are arrays that would otherwise be shared with the opener.
   * `structuredClone` throws on functions, so the inputs may hold plain data only.
   */
  protected readonly chips = linkedSignal(() => structuredClone(this.dateTime()));

  /**
   * Derives the names of both bounds from the stem: `create_time` gives `create_time__gte` and
   * `create_time__lte`.
   */
  protected readonly rows = rows.map((row) => ({
    ...row,
    from: `${row.column}__gte`,
    to: `${row.column}__lte`,
    columns: buildSelectColumns(row.presets.map((label) => ({ label, value: label }))),
  }));

  /**
   * Stores the chip and translates it into the two bounds of its row. 自定义 asks the user for the
   * days, any other preset is calculated by `dateRange`.
   */
  protected async choose(
    { choice, from, to }: DateColumns,
    presets?: readonly string[] | null,
  ): Promise<void> {
    // Happens before the picker opens, so the chip shows as chosen while the user is still picking
    // days.
    this.chips.update((chosen) => ({ ...chosen, [choice]: presets }));
    const [preset] = (presets ?? []) as (DatePreset | typeof custom)[];
    const range = preset === custom ? await this.pickRange(from, to) : dateRange(preset);
    // Without a range, for example after the picker was closed, both bounds keep their former
    // values.
    if (range) this.change({ [from]: range[0], [to]: range[1] });
  }

  /**
   * Opens the picker with the days that are set at present. A bound without a value is handed over
   * as `dayOf` of an empty text.
   */
  private pickRange(from: string, to: string): Promise<DateRange | undefined> {
    return pickTimeRange(this.pages, { dataTime: [this.dayOf(from), this.dayOf(to)] });
  }

  protected dayOf(column: string): string {
    return dayOf(String(this.search()[column] ?? ''));
  }

  protected setDay(column: string, day: unknown): void {
    this.change({ [column]: day });
  }

  /**
   * Without a maintainer's id the search covers all, so `isAll` is set together with name and id.
   * Closing the picker changes nothing.
   */
  protected async selectSeller(): Promise<void> {
    const answer = await pickMaintainer(this.pages);
    if (!answer) return;
    const { label, maintainerId } = chooseMaintainer(answer, this.session.user()?.extend.userId ?? '');
    this.change({
      isAll: !maintainerId,
      maintainer_name__like: label,
      maintainer_id__like: maintainerId,
    });
  }

  /**
   * The text holds two parts separated by a space, and the second is stored separately as well:
   * 'S1 U2' gives the `unitId` 'U2'. With null both conditions lose their former value.
   */
  protected setUnit(unit: string | null | undefined): void {
    this.change({ stationAndUnitId: unit, unitId: unit?.split(' ')[1] });
  }

  /**
   * A missing or emptied condition becomes a single space, which still splits into two parts, both
   * empty.
   */
  protected readonly unit = computed(() => String(this.search()['stationAndUnitId'] || ' '));

  /**
   * Compares with true because `clear` leaves an empty text in `isAll`. After clearing, the name
   * is empty too, so 自己 is shown.
   */
  protected maintainerName(): string {
    const { isAll, maintainer_name__like } = this.search();
    return isAll === true ? '全部' : String(maintainer_name__like || '自己');
  }

  /**
   * Later values win and other conditions stay. To remove a condition, its key has to be given
   * with an empty value.
   */
  private change(conditions: Condition): void {
    this.search.update((search) => ({ ...search, ...conditions }));
  }

  /**
   * Empties every condition that the search holds, including those the opener brought along that
   * have no field here. The keys remain, as merging can't delete them.
   */
  protected clear(): void {
    this.change(Object.fromEntries(Object.keys(this.search()).map((condition) => [condition, ''])));
    this.chips.set({});
  }

  /**
   * `withTimes` is applied only to the result, so `search` keeps the days as the fields show them.
   */
  protected confirm(): Promise<void> {
    const search: AdvancedSearch = { data: withTimes(this.search()), dateType: this.chips() };
    return this.leave({ value: search });
  }
}
