import {
  computed,
  inject,
  Injectable,
  Injector,
  linkedSignal,
  runInInjectionContext,
  signal,
  type WritableSignal,
} from '@angular/core';
import { MonthPay } from '@app/components/contract/month-pay';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import type { ContractDraft } from '@app/core/contract/contract-drafts';
import { ContractLists } from '@app/core/contract/contract-lists';
import { VehicleModelCtrl } from '@app/core/contract/contract-resources';
import { Contracts, type ChargeCatalogue } from '@app/core/contract/contracts';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import { fileUrlsToList } from '@app/core/server/server-files';
import { Session } from '@app/core/session/session';
import { Toasts } from '@app/core/ui/toasts';
import { recalculate } from '@app/domain/contract/contract-amounts';
import {
  addGroup,
  buildContract,
  emptyContract,
  groupAt,
  placeOfGroup,
  withGroup,
  type ContractFormValues,
  type ContractGroup,
  type GroupBudget,
  type ContractReply,
} from '@app/domain/contract/contract-by-group';
import { mergeContracts } from '@app/domain/contract/contract-merge';
import { asOwner, asSupplier } from '@app/domain/contract/contract-parties';
import {
  isLive,
  type CatalogueEntry,
  type ContractInfo,
  type ContractMode,
  type DeliveryRow,
  type LoanRow,
  type SaleContractDocument,
  type VehicleGroup,
} from '@app/domain/contract/contract-row';
import { fitDeliveryRows } from '@app/domain/contract/delivery-rows';
import { editingOf, isOpenAlike, type Editing } from '@app/domain/contract/editability';
import { saleContractDetailRecord, saleContractGroupRecord } from '@app/domain/contract/new-rows';
import { buildContractData } from '@app/domain/contract/sent-contract';
import { randomUuid } from '@app/domain/text/random-id';
import { today } from '@app/domain/time/days';

/** What the seller can still change once all vehicles are delivered. */
const openWhenDelivered = { contract_code: true, buy_type: true, contract_status: 2 } satisfies Partial<
  Record<keyof ContractInfo, unknown>
>;

/** What a save sends, and the form's values that it was built from. */
export interface ContractRequest {
  values: ContractFormValues;
  document: SaleContractDocument;
}

export type ContractChange = (values: ContractFormValues) => ContractFormValues;

/** The contract on the page. All parts of the page share it, and change it only through here. */
@Injectable()
export class ContractEditor {
  private readonly api = inject(Api);
  private readonly contracts = inject(Contracts);
  private readonly injector = inject(Injector);
  private readonly lists = inject(ContractLists);
  private readonly models = new VehicleModelCtrl(this.api);
  private readonly session = inject(Session);
  private readonly toasts = inject(Toasts);

  readonly values = signal<ContractFormValues>(emptyContract);
  readonly type = signal<ContractMode>('add');
  /** An approver has opened the contract. */
  readonly isApproval = signal(false);
  readonly vehicleGroupIndex = signal(0);
  readonly oneself = signal(false);
  private readonly modifiableField = signal<Readonly<Record<string, unknown>>>({});

  readonly baseData = new Latest(() => this.lists.get());
  readonly info = computed(() => this.values().contractInfo);
  readonly editing = computed((): Editing => ({
    type: this.type(),
    oneself: this.oneself(),
    modifiableField: this.modifiableField(),
  }));
  readonly group = computed((): ContractGroup | undefined => {
    if (!this.values().vehicleGroupList.length) return undefined;
    const current = groupAt(this.values(), this.vehicleGroupIndex());
    return { ...current, budget: this.withMonthPay(current.budget) };
  });
  private readonly newGroup = computed(
    () => this.values().vehicleGroupList[this.vehicleGroupIndex()]?.opCode === 'CREATE',
  );
  /** How the current group can be changed. */
  readonly groupEditing = computed(() =>
    editingOf({ opCode: this.newGroup() ? 'CREATE' : 'UPDATE' }, this.editing()),
  );
  /** A seller who hands the contract to a colleague is its seller until that is saved. */
  readonly isSeller = computed(
    () => String(this.stored().contractInfo.seller_id) === this.session.user()?.extend.userId,
  );
  /** Whether the contract is being edited by its seller. Anybody else may only assign vehicles. */
  readonly isChangedBySeller = computed(() => this.type() !== 'check' && !this.oneself());
  readonly isDelivered = computed(() => Number(this.info().contract_status) === 2);
  /** Once all vehicles are delivered, nothing can be added. */
  readonly mayAdd = computed(() => this.isChangedBySeller() && !this.isDelivered());

  /** The unfolded sections, and those that offer to delete rows: the same ones in all groups. */
  readonly isShow = signal<ReadonlySet<string>>(new Set());
  readonly chargeRemove = linkedSignal<ContractMode, ReadonlySet<string>>({
    source: this.type,
    computation: () => new Set(),
  });

  /** The vehicle that the last save was refused for. */
  readonly refusedVehicle = signal<{ id: unknown } | undefined>(undefined);

  readonly attConfig = new AttachmentConfig({ includeAtt: true });
  readonly files = computed(() =>
    fileUrlsToList(this.info().file_urls, { contract_no: this.info().contract_no }),
  );

  private readonly hasVehicleDeposit = computed(
    () => this.baseData.value()?.options['VEHICLE_DEPOSIT_INPUT_TYPE'] === '车辆录入',
  );
  /** The contract as the server last sent it; empty for a new one. */
  readonly stored = signal(emptyContract);
  /** What a save has sent that got no answer, or none yet: the server may have stored it. */
  unanswered?: ContractFormValues;
  private readonly catalogues = new Map<ChargeCatalogue, CatalogueEntry[]>();
  /** By `group_id`. */
  private readonly monthPays = new Map<unknown, MonthPay>();

  /** Works out all amounts that depend on others. */
  readonly calculate = (values: ContractFormValues) => recalculate(values, this.hasVehicleDeposit());

  begin(): void {
    const { departmentId, extend } = this.session.user()!;
    this.values.set({
      ...emptyContract,
      contractInfo: {
        seller: extend.userName,
        seller_id: extend.userId,
        department_id: departmentId,
        department_no: extend.departmentNo,
        department_name: extend.departmentName,
        customer_certificate_type: '身份证',
        sale_mode: 30,
        contract_no: 'NewId',
        status: 10,
        pay_mode: 10,
        sign_time: today(),
        customer_province: '北京市',
        customer_city: '北京市',
        customer_area: '朝阳区',
      },
    });
    this.addSegment();
    this.attConfig.edit.set(true);
  }

  show(reply: ContractReply): void {
    const current = this.group()?.group.group_id;
    this.values.set(buildContract(reply));
    const last = this.values().vehicleGroupList.length - 1;
    const place = placeOfGroup(this.values(), current);
    this.vehicleGroupIndex.update((index) => (place < 0 ? Math.max(0, Math.min(index, last)) : place));
    this.values.update(this.calculate);
    this.stored.set(this.values());
    this.unanswered = undefined;
    for (const { budget } of this.values().budgetList) this.monthPayOf(budget).remember(budget);
    this.attConfig.prefix.set(String(this.info().contract_no ?? ''));
    this.attConfig.attUrls.set(String(this.info().file_urls ?? ''));
    this.attConfig.edit.set(false);
    this.type.set('check');
    // The contract can be read without these, so a failure isn't reported.
    this.describeModels().catch(() => undefined);
    this.askMonthPays().catch(() => undefined);
  }

  /**
   * After a refused save: if somebody else has changed the contract, his changes are merged with what was typed here.
   * Tells whether that was so.
   */
  meetColleague(reply: ContractReply): boolean {
    const [before, stored] = [this.stored(), this.calculate(buildContract(reply))];
    if (stored.contractInfo.modify_time === before.contractInfo.modify_time) return false;
    return this.goOn(stored, before, this.withFiles(this.values()), this.unanswered);
  }

  /** A save whose answer was lost turns out to be stored. A colleague may have changed the contract since. */
  takeOver(reply: ContractReply, { values }: ContractRequest): void {
    this.goOn(this.calculate(buildContract(reply)), values, this.withFiles(this.values()));
  }

  /**
   * Merges what was typed (`typed`, into the contract as it was `before`) with what is stored by now, if the contract is
   * still open for that. A second merge is needed after a save without an answer: it may have been stored, so a field that
   * the user has put back since then has to be sent, though it says the same as `before`.
   */
  private goOn(
    stored: ContractFormValues,
    before: ContractFormValues,
    typed: ContractFormValues,
    unanswered?: ContractFormValues,
  ): boolean {
    if (!isOpenAlike(before.contractInfo, stored.contractInfo)) return false;
    const merged = mergeContracts(stored, before, typed);
    this.stored.set(stored);
    this.unanswered = undefined;
    this.fill(unanswered ? mergeContracts(merged, unanswered, typed) : merged);
    this.vehicleGroupIndex.update((index) => Math.min(index, this.values().vehicleGroupList.length - 1));
    this.alter();
    return true;
  }

  private fill(values: ContractFormValues): void {
    this.values.set(values);
    this.attConfig.replaceAtts(String(this.info().file_urls ?? ''));
    this.settle();
  }

  private async describeModels(): Promise<void> {
    const vehicleModelList = await this.models.listFor(this.values().vehicleGroupList);
    this.values.update((values) => ({ ...values, vehicleModelList }));
  }

  /** Opens a stored contract's fields, as far as its status and the user's role allow. */
  alter(): void {
    const { status, contract_status } = this.info();
    const isReopened = this.isDelivered() && this.isSeller();
    this.modifiableField.set({ status, contract_status, ...(isReopened && openWhenDelivered) });
    this.oneself.set(!this.isSeller());
    this.type.set('alter');
    this.attConfig.edit.set(true);
  }

  /** Puts a draft back into the form. Tells whether the contract can still be changed that way. */
  restore(draft: ContractDraft): boolean {
    const { values, before, unanswered } = draft;
    if (this.type() === 'alter') return this.goOn(this.stored(), before, values, unanswered);
    this.resume(draft);
    return true;
  }

  /** The form is again as a save without an answer has left it. The next save finds out what has been stored since. */
  resume({ values, before, unanswered }: ContractDraft): void {
    this.stored.set(before);
    this.unanswered = unanswered;
    this.fill({ ...emptyContract, ...values });
  }

  withFiles(values: ContractFormValues): ContractFormValues {
    const names = this.attConfig.getAtts().map(({ fileName }) => fileName);
    return { ...values, contractInfo: { ...values.contractInfo, file_urls: names.join(';') } };
  }

  /** Everything that can be charged for, of one kind. Fetched once, and again after a failure. */
  async catalogue(kind: ChargeCatalogue): Promise<CatalogueEntry[]> {
    const entries = this.catalogues.get(kind) ?? (await this.contracts.catalogue(kind));
    this.catalogues.set(kind, entries);
    return entries;
  }

  changeInfo(change: ContractInfo): void {
    this.values.update((values) => ({ ...values, contractInfo: { ...values.contractInfo, ...change } }));
  }

  changeGroup(change: Partial<ContractGroup>): void {
    this.values.update((values) => withGroup(values, this.vehicleGroupIndex(), change));
  }

  changeGroupInfo(change: VehicleGroup): void {
    this.changeGroup({ group: { ...this.group()!.group, ...change } });
  }

  /** Finds the row by its id: it may have changed after it was drawn, and another group may be current by now. */
  changeRow(id: unknown, change: DeliveryRow): void {
    this.values.update((values) => ({
      ...values,
      vehicleDetailList: values.vehicleDetailList.map((rows) =>
        rows.map((row) => (row.contract_detail_id === id ? { ...row, ...change } : row)),
      ),
    }));
    this.refusedVehicle.set(undefined);
  }

  changeBudget(change: LoanRow): void {
    const { budget } = this.group()!;
    this.changeGroup({ budget: { ...budget, budget: { ...budget.budget, ...change } } });
  }

  toggle(names: WritableSignal<ReadonlySet<string>>, name: string): void {
    names.update(
      (before) =>
        new Set(before.has(name) ? [...before].filter((other) => other !== name) : [...before, name]),
    );
  }

  /** To be called after each finished change: works out all amounts anew. */
  settle(): void {
    this.values.update(this.calculate);
    // A save asks once more, and reports a failure.
    this.askMonthPays().catch(() => undefined);
  }

  private async askMonthPays(): Promise<void> {
    const budgets = this.values().budgetList.map(({ budget }) => budget);
    const live = budgets.filter((budget) => budget.group_id && isLive(budget));
    await Promise.all(live.map((budget) => this.monthPayOf(budget).settle(budget)));
  }

  private monthPayOf({ group_id }: LoanRow): MonthPay {
    const known = this.monthPays.get(group_id);
    if (known) return known;
    const monthPay = runInInjectionContext(this.injector, () => new MonthPay());
    this.monthPays.set(group_id, monthPay);
    return monthPay;
  }

  private withMonthPay(entry: GroupBudget): GroupBudget {
    const { budget } = entry;
    return budget.group_id
      ? { ...entry, budget: { ...budget, ...this.monthPayOf(budget).of(budget) } }
      : entry;
  }

  addSegment(): void {
    const info = this.info();
    const customer = {
      object_id: info.customer_id,
      object_no: info.customer_no,
      object_name: info.customer_name,
    };
    const group_id = randomUuid();
    const group = saleContractGroupRecord({
      ...(info.customer_name ? { ...asSupplier(customer), ...asOwner(customer) } : {}),
      opCode: 'CREATE',
      group_id,
      group_no: group_id.split('-')[4],
      contract_no: info.contract_no,
    });
    this.values.update((values) => addGroup(values, group));
    this.vehicleGroupIndex.set(this.values().vehicleGroupList.length - 1);
  }

  /** Adds or removes rows until there are as many as the group's quantity says. */
  fitRows(): void {
    const current = this.group();
    if (!current) return;
    const { group, details } = current;
    const groupNo = this.vehicleGroupIndex() + 1;
    const fitted = fitDeliveryRows(details, group.vehicle_quantity, groupNo, () => this.newRow(group));
    if (fitted.message) this.toasts.show(fitted.message);
    this.changeGroup({ group: { ...group, vehicle_quantity: fitted.quantity }, details: fitted.rows });
  }

  private newRow(group: VehicleGroup): DeliveryRow {
    return saleContractDetailRecord({
      opCode: 'CREATE',
      contract_detail_id: randomUuid(),
      contract_no: this.info().contract_no,
      group_id: group.group_id,
      vehicle_color: group.vehicle_color,
      vehicle_profit: group.vehicle_profit,
      customer_id_profit: group.customer_id_profit,
      customer_no_profit: group.customer_no_profit,
      customer_name_profit: group.customer_name_profit,
      plan_deliver_time: this.info().plan_finish_time,
      vehicle_sales_code: group.product_model,
    });
  }

  /** Waits for the monthly payments, which the server calculates. Fails if it can't be reached. */
  async finishAmounts(): Promise<void> {
    this.settle();
    await this.askMonthPays();
    this.values.update((values) => ({
      ...values,
      budgetList: values.budgetList.map(this.withMonthPay, this),
    }));
  }

  /** What a save sends. `change` isn't made in the form: it counts only once the server has accepted it. */
  buildRequest(change: ContractChange): ContractRequest {
    return this.requestOf(this.withFiles(this.calculate(change(this.values()))));
  }

  requestOf(values: ContractFormValues): ContractRequest {
    return { values, document: buildContractData(values, this.type() === 'add' ? 'add' : 'alter') };
  }
}
