import { DestroyRef, inject, Injectable } from '@angular/core';
import { ContractDrafts, type ContractDraft, type DraftPlace } from '@app/core/contract/contract-drafts';
import { Contracts } from '@app/core/contract/contracts';
import { Dialogs } from '@app/core/ui/dialogs';
import { beginsAnew } from '@app/core/ui/keep-in-hand';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { emptyContract, placeOfGroup, type ContractFormValues } from '@app/domain/contract/contract-by-group';
import { splitNames } from '@app/domain/files/stored-names';
import { typedText } from '@app/domain/form/changes';
import { ContractEditor, type ContractChange } from './contract-editor';

const storedText = '上次的合同已保存';
const restoredText = '已恢复上次未保存的内容';

/** Keeps what was typed into an unfinished contract, and brings it back when the contract is opened again. */
@Injectable()
export class ContractKeeping {
  private readonly contracts = inject(Contracts);
  private readonly dialogs = inject(Dialogs);
  private readonly drafts = inject(ContractDrafts);
  private readonly editor = inject(ContractEditor);
  private readonly page = inject(DestroyRef);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);
  private readonly owner = this.drafts.owner();

  /** The customer and his lead, or the quotation, that a new contract was begun for. */
  begunFor = '';
  /** While a save is under way: what it changes in the form once the server has accepted it. */
  private sent?: ContractChange;
  /** Where a copy of the contract is kept. */
  private copy?: DraftPlace;
  /**
   * A new contract as it was before the user typed anything; unset while it is still being filled in from other
   * records.
   */
  private untouched?: ContractFormValues;
  private isGivenUp = false;

  constructor() {
    // A phone may end an application in the background, and another login closes all pages.
    const follow = () => document.hidden && this.keepCopy();
    document.addEventListener('visibilitychange', follow);
    this.page.onDestroy(() => {
      document.removeEventListener('visibilitychange', follow);
      this.keepCopy();
    });
  }

  keep(place: DraftPlace): Promise<void> {
    const { stored, unanswered } = this.editor;
    const draft = { values: this.values(), before: stored(), unanswered };
    return this.drafts.keep(draft, place, this.origin, this.owner);
  }

  /** Whether something was typed that isn't stored, or may not be. */
  isChanged(): boolean {
    const before = this.editor.type() === 'alter' ? this.editor.stored() : this.untouched;
    if (!before) return false;
    return !!this.editor.unanswered || this.textOf(before) !== this.textOf(this.values());
  }

  private values(): ContractFormValues {
    const values = this.editor.values();
    return this.editor.withFiles(this.sent?.(values) ?? values);
  }

  private get origin(): string {
    return this.editor.type() === 'add' ? this.begunFor : '';
  }

  get isSending(): boolean {
    return !!this.sent;
  }

  private keepCopy(): void {
    const isBegun = this.editor.type() !== 'check' && !!this.editor.info().contract_no;
    if (!isBegun || this.isSending || this.isGivenUp) return;
    if (this.isChanged()) void this.keepOpen();
    else this.forgetCopy();
  }

  /** Also to be called before each request of a save, since the phone may end the application before the answer. */
  async keepOpen(): Promise<void> {
    this.copy ??= this.editor.type() === 'add' ? 'new' : 'open';
    await this.keep(this.copy).catch(() => undefined);
  }

  private forgetCopy(): void {
    if (this.copy) this.drafts.forget(this.copy).catch(() => undefined);
    this.copy = undefined;
  }

  /** The contract as a text to compare, without what nobody types: its station, its status and the models. */
  private textOf(contract: ContractFormValues): string {
    const { contractInfo, ...values } = this.editor.calculate(contract);
    return typedText([
      {
        ...contractInfo,
        station_id: '',
        status: '',
        file_urls: splitNames(contractInfo.file_urls),
      },
      { ...values, vehicleModelList: [] },
    ]);
  }

  /** The form is filled in. Only what differs from now on is kept: a draft replaces the one before it. */
  begin(): void {
    this.untouched = this.values();
  }

  /** Puts a draft of this contract back into the form. Tells whether there was one. */
  async restore(): Promise<boolean> {
    const isDone = (draft: ContractDraft) => this.isDone(draft);
    const draft = await this.drafts.take(this.editor.info().contract_no, this.origin, isDone);
    if (!draft) return false;
    const [before, now] = [draft.before, this.editor.stored()].map((contract) => contract?.contractInfo);
    const isOutdated = before?.modify_time !== now?.modify_time;
    if (!this.editor.restore(draft)) {
      this.toasts.show('合同已更新，草稿已失效');
      return false;
    }
    this.untouched = emptyContract;
    if (!this.isChanged()) {
      this.toasts.show(storedText);
    } else if (draft.unanswered) {
      // Only the next save finds out what the one without an answer has stored, so it goes on from there.
      this.editor.resume(draft);
      this.toasts.show(restoredText);
    } else {
      this.toasts.show(isOutdated ? `合同已更新，${restoredText}，请核对后再保存` : restoredText);
    }
    this.keepCopy();
    return true;
  }

  /**
   * Whether the draft of a new contract isn't needed any more, because an unanswered save has stored it. If it came back,
   * the next contract would replace it.
   */
  private async isDone({ values, unanswered }: ContractDraft): Promise<boolean> {
    if (this.editor.type() !== 'add' || !unanswered) return false;
    const customer = String(unanswered.contractInfo.customer_name);
    const answer = await this.work.ask(() => this.contracts.newest(customer));
    const groups = answer?.result.flatMap((reply) => reply?.vehicle_sale_contract_detail_groups ?? []);
    const isStored = groups?.some(({ group_id }) => placeOfGroup(unanswered, group_id) >= 0);
    if (answer && !isStored) return false;
    if (!isStored || this.textOf(values) !== this.textOf(unanswered))
      return beginsAnew(this.dialogs, this.page, '合同');
    this.toasts.show(storedText);
    return true;
  }

  /** The user has been asked, and has either saved a draft himself or doesn't want one. */
  giveUp(): void {
    this.isGivenUp = true;
    this.forgetCopy();
  }

  async whileSent(change: ContractChange, send: () => Promise<void>): Promise<void> {
    this.sent = change;
    try {
      await send();
      this.forgetCopy();
    } finally {
      this.sent = undefined;
      this.keepCopy();
    }
  }
}
