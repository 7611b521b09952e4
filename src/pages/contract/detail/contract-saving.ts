import { inject, Injectable } from '@angular/core';
import { confirmCustomer } from '@app/components/customer/pick';
import { Contracts } from '@app/core/contract/contracts';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { ContractFormValues } from '@app/domain/contract/contract-form-values';
import type { ContractRow } from '@app/domain/contract/contract-records';
import { ContractEditor } from './contract-editor';

/** What a counterparty adds to a contract's header. */
const partyColumns: Record<string, string> = {
  customer_id: 'object_id',
  customer_no: 'object_no',
  customer_name: 'object_name',
  customer_phone: 'customer_phone',
  customer_mobile: 'mobile',
};

/** Checks the contract, makes sure that its customer can sign it, and sends it. */
@Injectable()
export class ContractSaving {
  private readonly contracts = inject(Contracts);
  private readonly dialogs = inject(Dialogs);
  private readonly editor = inject(ContractEditor);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);

  /** Something has been changed on the server: the opener shows it too. */
  isAlterContract = false;

  async save(values?: ContractFormValues): Promise<boolean> {
    this.editor.settle();
    const fault = this.editor.findFault(values);
    if (fault) {
      this.toasts.show(fault);
      return false;
    }
    const answer = await this.work.run(() => this.editor.isCounterparty(), '正在校验数据');
    if (!answer) return false;
    const party = answer.result
      ? {}
      : await confirmCustomer(this.pages, { customer: this.editor.info() as never });
    if (!party) return false;
    const saved = await this.work.run(() => this.editor.save(toHeader(party), values), '保存中...');
    if (!saved) return false;
    this.isAlterContract = true;
    this.toasts.show('保存成功');
    return true;
  }

  /** Something else of the contract has been changed on the server. */
  async reload(): Promise<void> {
    this.isAlterContract = true;
    const reply = await this.work.run(() => this.contracts.get(String(this.editor.info()['contract_no'])));
    if (reply?.result) this.editor.show(reply.result);
  }

  async removeGroup(): Promise<void> {
    const question = '您确定要删除该车型分组？';
    if ((await this.dialogs.ask('确认提示', question, '取消', '删除')) !== '删除') return;
    const isNew = this.editor.group()?.group.opCode === 'CREATE';
    const rest = this.editor.withoutCurrentGroup();
    if (!isNew) {
      await this.save(rest);
      return;
    }
    this.editor.vehicleGroupIndex.update((index) => Math.max(0, index - 1));
    this.editor.values.set(rest);
    this.editor.settle();
    this.toasts.show('删除成功');
  }
}

function toHeader(party: object): ContractRow {
  const record = party as ContractRow;
  const known = Object.entries(partyColumns).filter(([, column]) => record[column]);
  return Object.fromEntries(known.map(([own, column]) => [own, record[column]]));
}
