import { DestroyRef, inject, Injectable } from '@angular/core';
import { ContractDrafts, type DraftPlace } from '@app/core/contract/contract-drafts';
import { Toasts } from '@app/core/ui/toasts';
import { emptyContract, type ContractFormValues } from '@app/domain/contract/contract-by-group';
import { splitNames } from '@app/domain/files/stored-names';
import { typedText } from '@app/domain/form/changes';
import { ContractEditor } from './contract-editor';

/** Keeps what was typed into an unfinished contract, and brings it back when the contract is opened again. */
@Injectable()
export class ContractKeeping {
  private readonly drafts = inject(ContractDrafts);
  private readonly editor = inject(ContractEditor);
  private readonly toasts = inject(Toasts);
  private readonly owner = this.drafts.owner();

  /** The customer or the quotation that a new contract was begun for. */
  origin = '';
  isSending = false;
  private hasCopy = false;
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
    inject(DestroyRef).onDestroy(() => {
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
    return this.editor.withFiles(this.editor.values());
  }

  private keepCopy(): void {
    const isBegun = this.editor.type() !== 'check' && !!this.editor.info().contract_no;
    if (!isBegun || this.isSending || this.isGivenUp) return;
    if (!this.isChanged()) return;
    this.hasCopy = true;
    this.keep('open').catch(() => undefined);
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
    const draft = await this.drafts.take(this.editor.info().contract_no, this.origin);
    if (!draft) return false;
    const [before, now] = [draft.before, this.editor.stored()].map((contract) => contract?.contractInfo);
    const isOutdated = before?.modify_time !== now?.modify_time;
    if (!this.editor.restore(draft)) {
      this.toasts.show('合同已更新，草稿已失效');
      return false;
    }
    this.toasts.show(
      isOutdated ? '合同已更新，已恢复上次未保存的内容，请核对后再保存' : '已恢复上次未保存的内容',
    );
    this.untouched = emptyContract;
    this.keepCopy();
    return true;
  }

  /** The user has been asked, and has either saved a draft himself or doesn't want one. */
  giveUp(): void {
    this.isGivenUp = true;
    if (this.hasCopy) this.drafts.forget('open').catch(() => undefined);
  }

  /**
   * The draft is deleted before the save: if it came back later, it could overwrite what others have changed in the
   * stored contract.
   */
  async whileSent(send: () => Promise<void>): Promise<void> {
    this.isSending = true;
    await this.drafts.forget('open').catch(() => undefined);
    try {
      await send();
      this.origin = '';
    } finally {
      this.isSending = false;
      if (document.hidden) this.keepCopy();
    }
  }
}
