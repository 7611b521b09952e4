import { DestroyRef, inject, Injectable } from '@angular/core';
import { ContractDrafts, type DraftPlace } from '@app/core/contract/contract-drafts';
import { Toasts } from '@app/core/ui/toasts';
import { emptyContract, type ContractFormValues } from '@app/domain/contract/contract-by-group';
import { typedText } from '@app/domain/form/changes';
import { ContractEditor } from './contract-editor';

/** Sees to it that nobody types a contract twice: what is left unfinished, or interrupted, comes back. */
@Injectable()
export class ContractKeeping {
  private readonly drafts = inject(ContractDrafts);
  private readonly editor = inject(ContractEditor);
  private readonly toasts = inject(Toasts);
  private readonly owner = this.drafts.owner();

  /** For whom a new contract was begun. */
  origin = '';
  isSending = false;
  private hasCopy = false;
  /** The contract as it was before anything was typed; unknown while it is still being filled in. */
  private untouched?: ContractFormValues;
  private isGivenUp = false;

  constructor() {
    // The phone may end what it puts away, and another login what is open.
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

  /** Whether the server lacks something that was typed, or may lack it. */
  isChanged(): boolean {
    const before = this.editor.type() === 'alter' ? this.editor.stored() : this.untouched;
    if (!before) return false;
    return !!this.editor.unanswered || this.textOf(before) !== this.textOf(this.values());
  }

  private values(): ContractFormValues {
    return this.editor.withFiles(this.editor.values());
  }

  private keepCopy(): void {
    const isBegun = this.editor.type() !== 'check' && !!this.editor.info()['contract_no'];
    if (!isBegun || this.isSending || this.isGivenUp) return;
    if (!this.isChanged()) return;
    this.hasCopy = true;
    this.keep('open').catch(() => undefined);
  }

  /** The station and the models come by themselves. */
  private textOf(contract: ContractFormValues): string {
    const { contractInfo, ...values } = this.editor.calculate(contract);
    return typedText([
      { ...contractInfo, station_id: '' },
      { ...values, vehicleModelList: [] },
    ]);
  }

  /** Nothing has been typed yet that would be worth a copy, which would take the place of another one. */
  begin(): void {
    this.untouched = this.values();
  }

  /** Tells whether there was something to go on with. */
  async restore(): Promise<boolean> {
    const draft = await this.drafts.take(this.editor.info()['contract_no'], this.origin);
    if (!draft) return false;
    const [before, now] = [draft.before, this.editor.stored()].map((contract) => contract?.contractInfo);
    const isOutdated = before?.['modify_time'] !== now?.['modify_time'];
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

  /** The user has decided what becomes of it. */
  giveUp(): void {
    this.isGivenUp = true;
    if (this.hasCopy) this.drafts.forget('open').catch(() => undefined);
  }

  /** From now on the server may know it. A copy that came back would be saved over it, whatever was made of it. */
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
