/*
 * Edits the conditions of a contract search and hands them over when the user leaves by `query`.
 * Every edit of a condition goes through `change` into `filter`, which is merged key by key, while
 * the search text and the ticked statuses live in signals of their own. `query` joins these three
 * into one result. The statuses on offer come from the server's lists, which the constructor
 * prepares, and the ticked ones are matched against those lists again when the result is built.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { searchOutline, trashOutline } from 'ionicons/icons';
import { Contracts } from '@app/core/contract/contracts';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Popedoms } from '@app/core/session/popedoms';
import { Session } from '@app/core/session/session';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { contractPeriods, withPeriods, type ContractListFilter } from '@app/domain/contract/contract-list';
import { chooseMaintainer } from '@app/domain/customer/maintainer';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { listText } from '@app/domain/server/conditions';
import { readTyped } from '@app/domain/text/typed-text';
import { ChoiceButton } from '../form/choice-button';
import { DateField } from '../form/date-field';
import { FormRow } from '../form/form-row';
import { ItemSelectorComponent } from '../form/item-selector';
import { TextField } from '../form/text-field';
import { SearchField } from '../page/search-field';
import { pickMaintainer } from '../staff/pick';

const custom = '自定义';
/**
 * Label and value are the same text, so the filter stores the label itself and a stored choice can
 * be compared directly with `custom`.
 */
const presets = buildSelectColumns([...contractPeriods, custom].map((label) => ({ label, value: label })));

/**
 * Ties the column of a preset, such as `selectCreate`, to the two columns of its bounds. `as
 * const` keeps the names as literal types, from which `DateChoice` and the keys of `ownDays` are
 * derived.
 */
const dates = [
  {
    title: '制单时间',
    choice: 'selectCreate',
    from: { label: '开始时间', column: 'createTime__gte' },
    to: { label: '结束时间', column: 'createTime__lte' },
  },
  {
    title: '计划交车时间',
    choice: 'selectPlanFinish',
    from: { label: '开始日期', column: 'planFinishTime__gte' },
    to: { label: '结束日期', column: 'planFinishTime__lte' },
  },
] as const;

type DateChoice = (typeof dates)[number];

/**
 * In `options` the key is the label on the button and the value is what the filter stores. The
 * values are texts, so 'true' and 'false' aren't booleans here.
 */
const choices = [
  { title: '已选VIN', column: 'chooseVin', options: { 所有: 'null', 已选VIN: 'true', 未选VIN: 'false' } },
  {
    title: '收款方式',
    column: 'receiveMoneyType',
    options: { 未收款: 'receiveMoney', 收全款: 'remainMoney__lte', 收部分款: 'remainMoney__gt' },
  },
  { title: '配车状态', column: 'supply', options: { 已配车: 'true', 未配车: 'false' } },
] as const;

/** The result of "查询". */
export interface ContractSearch {
  data: ContractListFilter;
  keyword: string;
}

/** The search for contracts: a text and further conditions. */
@Component({
  selector: 'contract-conditions',
  imports: [
    ChoiceButton,
    DateField,
    FormRow,
    IonButton,
    IonButtons,
    IonContent,
    IonFooter,
    IonHeader,
    IonIcon,
    IonToolbar,
    ItemSelectorComponent,
    SearchField,
    TextField,
  ],
  templateUrl: './contract-conditions.html',
  styleUrl: './contract-conditions.scss',
})
export class ContractConditionsComponent {
  private readonly contracts = inject(Contracts);
  private readonly pages = inject(PageOpener);
  private readonly popedoms = inject(Popedoms);
  private readonly session = inject(Session);
  readonly leave = injectLeave<ContractSearch>();
  protected readonly readTyped = readTyped;
  protected readonly searchIcon = searchOutline;
  protected readonly clearIcon = trashOutline;

  readonly value = input<ContractListFilter>({});
  readonly keyword = input('');

  /** A copy: the opener gets the conditions only by "查询". */
  protected readonly filter = linkedSignal(() => withPeriods(this.value()));
  /**
   * Holds what the user types, until the opener binds another `keyword`, which replaces it.
   */
  protected readonly text = linkedSignal(() => this.keyword());
  /**
   * The codes as texts. They stay out of `filter` until `query` turns them into
   * `contractStatus__in`.
   */
  protected readonly contractStatus = signal<readonly string[]>([]);

  private readonly lists = new Latest(() => this.contracts.initData());
  /**
   * Built from an empty array until the lists have arrived. The codes become texts because `query`
   * compares them with `includes`, which is strict: 3 wouldn't match '3'.
   */
  protected readonly statuses = computed(() => {
    const statuses = this.lists.value()?.vc_contract_status ?? [];
    return buildSelectColumns(statuses.map(({ code, meaning }) => ({ label: meaning, value: String(code) })));
  });
  protected readonly skipLevel = computed(() => this.popedoms.isHasPopedom(PopedomCodes.Crm.SkipLevel));

  protected readonly dates = dates;
  /**
   * The dates for which the user chooses a first and a last day himself. "清除" empties these fields, but doesn't hide
   * them.
   */
  protected readonly ownDays = linkedSignal((): Partial<Record<DateChoice['choice'], boolean>> =>
    Object.fromEntries(dates.map(({ choice }) => [choice, this.value()[choice] === custom])),
  );
  protected readonly presets = presets;
  protected readonly choices = choices.map((choice) => ({
    ...choice,
    columns: buildSelectColumns(Object.entries(choice.options).map(([label, value]) => ({ label, value }))),
  }));

  constructor() {
    this.lists.prepare();
  }

  /**
   * A key that is given replaces the old value, even with an empty text or undefined, and a key
   * that isn't given keeps its value. The object has to be a new one, since a signal doesn't
   * notify its readers when it gets the same object again.
   */
  protected change(conditions: ContractListFilter): void {
    this.filter.update((filter) => ({ ...filter, ...conditions }));
  }

  protected set(column: keyof ContractListFilter, value: unknown): void {
    this.change({ [column]: value });
  }

  /**
   * Closing the picker without an answer changes nothing. `isAll` is the opposite of having a
   * maintainer's id, so the three columns have to be set together.
   */
  protected async selectUser(): Promise<void> {
    const answer = await pickMaintainer(this.pages);
    if (!answer) return;
    const { label, maintainerId } = chooseMaintainer(answer, this.session.user()?.extend.userId ?? '');
    this.change({ user_name: label, user_id: maintainerId, isAll: !maintainerId });
  }

  /**
   * Choosing 自定义 for `selectCreate` sets `ownDays.selectCreate` to true and shows its two date
   * fields. Another preset, or none, hides them. The entry for `selectPlanFinish` stays as it is.
   */
  protected chooseDates(dates: DateChoice, preset: string | undefined): void {
    this.change(withPeriods({ [dates.choice]: preset }));
    this.ownDays.update((open) => ({ ...open, [dates.choice]: preset === custom }));
  }

  protected clear(): void {
    const { userId, userName } = this.session.user()?.extend ?? {};
    const columns = [
      ...choices.map(({ column }) => column),
      ...dates.flatMap(({ choice, from, to }) => [choice, from.column, to.column]),
      'vehicleVin',
      'contractStatus__in',
    ];
    // The columns are set to an empty text instead of being left out, because `change` would keep
    // the old value of an absent key. The maintainer goes back to the user who is signed in.
    this.change({
      ...Object.fromEntries(columns.map((column) => [column, ''])),
      user_id: userId,
      user_name: userName,
      isAll: false,
    });
    // Neither the statuses nor the text are part of `filter`, so each needs its own reset.
    this.contractStatus.set([]);
    this.text.set('');
  }

  protected query(): Promise<void> {
    const chosen = this.contractStatus();
    // Starts from the server's list and not from the ticked codes. This gives the codes in the
    // order of the list and drops those it doesn't contain: with 1, 2, 3 in the list, ticking 3
    // and then 1 gives 1, 3.
    const codes = (this.statuses()[0]?.options ?? [])
      .map(({ value }) => value)
      .filter((code) => chosen.includes(code));
    // Without a ticked status the column is null, which also overrides a value that `filter`
    // brought along. This is why it comes after the spread.
    const data = { ...this.filter(), contractStatus__in: codes.length ? listText(codes) : null };
    return this.leave({ value: { data, keyword: this.text() } });
  }
}
