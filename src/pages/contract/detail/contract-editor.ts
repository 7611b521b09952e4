import {
  computed,
  DestroyRef,
  inject,
  Injectable,
  linkedSignal,
  signal,
  type WritableSignal,
} from '@angular/core';
import { AttachmentConfig } from '@app/components/files/attachment-config';
import { ContractDrafts, type DraftPlace } from '@app/core/contract/contract-drafts';
import { ContractLists } from '@app/core/contract/contract-lists';
import { Contracts } from '@app/core/contract/contracts';
import { VehicleModelCtrl } from '@app/core/contract/contract-resources';
import { Api } from '@app/core/server/api';
import { Latest } from '@app/core/server/latest';
import { fileUrlsToList } from '@app/core/server/server-files';
import { Session } from '@app/core/session/session';
import { Toasts } from '@app/core/ui/toasts';
import { recalculate } from '@app/domain/contract/contract-amounts';
import { buildContractData } from '@app/domain/contract/contract-data';
import {
  addGroup,
  buildContract,
  emptyContract,
  groupAt,
  withGroup,
  type ContractFormValues,
  type ContractGroup,
  type ContractReply,
} from '@app/domain/contract/contract-form-values';
import { asOwner, asSupplier } from '@app/domain/contract/contract-parties';
import {
  saleContractDetailRecord,
  saleContractGroupRecord,
  type ContractMode,
  type ContractRow,
} from '@app/domain/contract/contract-records';
import { fitDeliveryRows } from '@app/domain/contract/delivery-rows';
import type { Editing } from '@app/domain/contract/editability';
import { monthPayRequest } from '@app/domain/contract/loan-figures';
import { randomUuid } from '@app/domain/text/random-id';
import { today } from '@app/domain/time/days';

/** What the lock of a contract that has got far leaves open to its seller. */
const openWhenDelivered = { contract_code: true, buy_type: true, contract_status: 2 };

export type ContractChange = (values: ContractFormValues) => ContractFormValues;

/** The contract in hand, shared by all parts of its page: every change goes through here. */
@Injectable()
export class ContractEditor {
  private readonly contracts = inject(Contracts);
  private readonly drafts = inject(ContractDrafts);
  private readonly lists = inject(ContractLists);
  private readonly models = new VehicleModelCtrl(inject(Api));
  private readonly session = inject(Session);
  private readonly toasts = inject(Toasts);

  readonly values = signal<ContractFormValues>(emptyContract);
  readonly type = signal<ContractMode>('add');
  /** An approver looks at it. */
  readonly isApproval = signal(false);
  readonly vehicleGroupIndex = signal(0);
  private readonly oneself = signal(false);
  private readonly modifiableField = signal<Readonly<Record<string, unknown>>>({});

  readonly baseData = new Latest(() => this.lists.get());
  readonly info = computed(() => this.values().contractInfo);
  readonly editing = computed((): Editing => ({
    type: this.type(),
    oneself: this.oneself(),
    modifiableField: this.modifiableField(),
  }));
  readonly group = computed((): ContractGroup | undefined =>
    this.values().vehicleGroupList.length ? groupAt(this.values(), this.vehicleGroupIndex()) : undefined,
  );
  readonly isSeller = computed(() => String(this.info()['seller_id']) === this.session.user()?.extend.userId);
  /** Others than the seller may only supply vehicles. */
  readonly isChangedBySeller = computed(() => this.type() !== 'check' && !this.oneself());
  /** Once all is delivered, nothing more is sold with the contract. */
  readonly mayAdd = computed(() => this.isChangedBySeller() && Number(this.info()['contract_status']) !== 2);

  /** The parts of a group that are unfolded, and the kinds of costs that are being removed from: in all groups alike. */
  readonly isShow = signal<ReadonlySet<string>>(new Set());
  readonly chargeRemove = linkedSignal<ContractMode, ReadonlySet<string>>({
    source: this.type,
    computation: () => new Set(),
  });

  readonly attConfig = new AttachmentConfig({ includeAtt: true });
  readonly files = computed(() =>
    fileUrlsToList(this.info()['file_urls'] as string, { contract_no: this.info()['contract_no'] }),
  );

  private readonly hasVehicleDeposit = computed(
    () => this.baseData.value()?.options['VEHICLE_DEPOSIT_INPUT_TYPE'] === '车辆录入',
  );
  /** By group, the loan for which the server has been asked what a month costs. */
  private readonly askedLoans = new Map<unknown, string>();
  private monthPays: Promise<unknown> = Promise.resolve();

  constructor() {
    this.keepWhenHidden();
  }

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
    this.values.set(buildContract(reply));
    const last = this.values().vehicleGroupList.length - 1;
    this.vehicleGroupIndex.update((index) => Math.max(0, Math.min(index, last)));
    // Its monthly payments belong to the loans as they are stored.
    this.askedLoans.clear();
    for (const { budget } of this.values().budgetList) this.askedLoans.set(budget.group_id, loanText(budget));
    this.values.update((values) => recalculate(values, this.hasVehicleDeposit()));
    this.attConfig.prefix.set(String(this.info()['contract_no'] ?? ''));
    this.attConfig.attUrls.set(String(this.info()['file_urls'] ?? ''));
    this.attConfig.edit.set(false);
    this.type.set('check');
    void this.describeModels();
  }

  private async describeModels(): Promise<void> {
    const vehicleModelList = await this.models.listFor(this.values().vehicleGroupList);
    if (vehicleModelList) this.values.update((values) => ({ ...values, vehicleModelList }));
  }

  /** Begins to change a stored contract, as far as its state and the user's part in it allow. */
  async alter(): Promise<void> {
    const { status, contract_status } = this.info();
    const isDelivered = Number(contract_status) === 2 && this.isSeller();
    this.modifiableField.set({ status, contract_status, ...(isDelivered && openWhenDelivered) });
    this.oneself.set(!this.isSeller());
    this.type.set('alter');
    this.attConfig.edit.set(true);
    await this.restoreDraft();
  }

  async restoreDraft(): Promise<void> {
    const draft = await this.drafts.take(this.info());
    if (draft === 'outdated') this.toasts.show('合同已更新，草稿已失效');
    else if (draft) {
      this.values.set({ ...emptyContract, ...draft });
      this.attConfig.attUrls.set(String(this.info()['file_urls'] ?? ''));
    }
  }

  keepDraft(place?: DraftPlace): Promise<void> {
    const file_urls = this.fileNames();
    return this.drafts.keep({ ...this.values(), contractInfo: { ...this.info(), file_urls } }, place);
  }

  /** The phone may end what it puts away: the contract in hand comes back then. */
  private keepWhenHidden(): void {
    let isKept = false;
    const forget = () => {
      if (isKept) void this.drafts.forget('open');
      isKept = false;
    };
    const follow = () => {
      if (!document.hidden) return forget();
      isKept = this.type() !== 'check';
      if (isKept) this.keepDraft('open').catch(() => undefined);
    };
    document.addEventListener('visibilitychange', follow);
    inject(DestroyRef).onDestroy(() => {
      document.removeEventListener('visibilitychange', follow);
      forget();
    });
  }

  changeInfo(change: ContractRow): void {
    this.values.update((values) => ({ ...values, contractInfo: { ...values.contractInfo, ...change } }));
  }

  changeGroup(change: Partial<ContractGroup>): void {
    this.values.update((values) => withGroup(values, this.vehicleGroupIndex(), change));
  }

  toggle(names: WritableSignal<ReadonlySet<string>>, name: string): void {
    names.update(
      (before) =>
        new Set(before.has(name) ? [...before].filter((other) => other !== name) : [...before, name]),
    );
  }

  /** After every finished change: what follows from it in amounts. */
  settle(): void {
    this.values.update((values) => recalculate(values, this.hasVehicleDeposit()));
    for (const { budget } of this.values().budgetList) this.askMonthPay(budget);
  }

  private askMonthPay(budget: ContractRow): void {
    const { group_id } = budget;
    const request = group_id && monthPayRequest(budget);
    const text = loanText(budget);
    if (!request || this.askedLoans.get(group_id) === text) return;
    this.askedLoans.set(group_id, text);
    const answer = this.contracts.monthPay(request).then(
      (pay) => {
        if (this.askedLoans.get(group_id) !== text) return;
        this.values.update((values) => ({
          ...values,
          budgetList: values.budgetList.map((entry) =>
            entry.budget.group_id === group_id ? { ...entry, budget: { ...entry.budget, ...pay } } : entry,
          ),
        }));
      },
      (failure) => {
        if (this.askedLoans.get(group_id) !== text) return;
        // It is asked for again before the contract is saved.
        this.askedLoans.delete(group_id);
        throw failure;
      },
    );
    this.monthPays = Promise.all([this.monthPays, answer]);
    this.monthPays.catch(() => undefined);
  }

  addSegment(): void {
    const info = this.info();
    const customer = {
      object_id: info['customer_id'],
      object_no: info['customer_no'],
      object_name: info['customer_name'],
    };
    const group_id = randomUuid();
    const group = saleContractGroupRecord({
      ...(info['customer_name'] ? { ...asSupplier(customer), ...asOwner(customer) } : {}),
      opCode: 'CREATE',
      group_id,
      group_no: group_id.split('-')[4],
      contract_no: info['contract_no'],
    });
    this.values.update((values) => addGroup(values, group));
    this.vehicleGroupIndex.set(this.values().vehicleGroupList.length - 1);
  }

  /** As many vehicles as the group's quantity says. */
  fitRows(): void {
    const current = this.group();
    if (!current) return;
    const { group, details } = current;
    const groupNo = this.vehicleGroupIndex() + 1;
    const fitted = fitDeliveryRows(details, group['vehicle_quantity'], groupNo, () => this.newRow(group));
    if (fitted.message) this.toasts.show(fitted.message);
    this.changeGroup({ group: { ...group, vehicle_quantity: fitted.quantity }, details: fitted.rows });
  }

  private newRow(group: ContractRow): ContractRow {
    return saleContractDetailRecord({
      opCode: 'CREATE',
      contract_detail_id: randomUuid(),
      contract_no: this.info()['contract_no'],
      group_id: group.group_id,
      vehicle_color: group['vehicle_color'],
      vehicle_profit: group['vehicle_profit'],
      customer_id_profit: group['customer_id_profit'],
      customer_no_profit: group['customer_no_profit'],
      customer_name_profit: group['customer_name_profit'],
      plan_deliver_time: this.info()['plan_finish_time'],
      vehicle_sales_code: group['product_model'],
    });
  }

  private fileNames(): string {
    return this.attConfig
      .getAtts()
      .map(({ fileName }) => fileName)
      .join(';');
  }

  /** Waits for what the server still works out. Fails when it can't. */
  async finishAmounts(): Promise<void> {
    this.settle();
    await this.monthPays.finally(() => (this.monthPays = Promise.resolve()));
  }

  /** Sends the contract after a change that counts only if the server takes it. */
  async save(change: ContractChange): Promise<void> {
    const mode = this.type() === 'add' ? 'add' : 'alter';
    const changed = recalculate(change(this.values()), this.hasVehicleDeposit());
    const contractInfo = { ...changed.contractInfo, file_urls: this.fileNames() };
    this.show(await this.contracts.save(buildContractData({ ...changed, contractInfo }, mode)));
  }
}

function loanText(budget: ContractRow): string {
  return JSON.stringify(monthPayRequest(budget) ?? '');
}
