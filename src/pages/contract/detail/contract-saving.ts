import { inject, Injectable } from '@angular/core';
import { confirmCustomer } from '@app/components/customer/pick';
import { UploadStatus } from '@app/components/files/attachment-item';
import { Contracts, noContract } from '@app/core/contract/contracts';
import { CustomerRecords } from '@app/core/customer/customer-records';
import { PageOpener } from '@app/core/navigation/page-opener';
import { LastSave, mayBeStored } from '@app/core/server/last-save';
import { soon, TransportFailure } from '@app/core/server/transport';
import { OwnUnit } from '@app/core/session/own-unit';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { notSent, Work } from '@app/core/ui/work';
import { placeOfGroup, removeGroup, type ContractReply } from '@app/domain/contract/contract-by-group';
import { findContractFault, type ContractFault } from '@app/domain/contract/contract-faults';
import { asSigner } from '@app/domain/contract/contract-parties';
import type { NamedCustomer } from '@app/domain/customer/customer-completion';
import { ContractEditor, type ContractChange, type ContractRequest } from './contract-editor';
import { ContractKeeping } from './contract-keeping';
import { ContractSources } from './contract-sources';

/** Checks the contract, makes sure that its customer can sign it, and sends it. */
@Injectable()
export class ContractSaving {
  private readonly contracts = inject(Contracts);
  private readonly dialogs = inject(Dialogs);
  private readonly editor = inject(ContractEditor);
  private readonly keeping = inject(ContractKeeping);
  private readonly pages = inject(PageOpener);
  private readonly records = inject(CustomerRecords);
  private readonly sources = inject(ContractSources);
  private readonly toasts = inject(Toasts);
  private readonly unit = inject(OwnUnit);
  private readonly work = inject(Work);

  private isUnderWay = false;
  private readonly lastSave = new LastSave(async ({ document, values }: ContractRequest) => {
    const { unanswered } = this.editor;
    this.editor.unanswered ??= values;
    await this.keeping.keepOpen();
    return this.contracts.save(document).catch((failure) => {
      if (!mayBeStored(failure)) this.editor.unanswered = unanswered;
      throw failure;
    });
  });

  /** `change` is sent with the save, and made in the form only once the server has accepted it. */
  async save(change: ContractChange = (values) => values): Promise<boolean> {
    if (this.isUnderWay) return false;
    this.isUnderWay = true;
    try {
      // A request about the last change may still be running.
      return (await this.work.ended()) && (await this.send(change));
    } finally {
      this.isUnderWay = false;
    }
  }

  async keepDraft(): Promise<boolean> {
    if (!(await this.hasFiles())) return false;
    return !!(await this.work.run(() => this.keeping.keep('kept')));
  }

  private async send(change: ContractChange): Promise<boolean> {
    // Without these lists it isn't known whether the deposit is typed or summed up.
    if (!(await this.work.has(this.editor.baseData, notSent)) || !(await this.hasFiles())) return false;
    const answer = await this.work.ask(
      async () => {
        this.work.checkNumbers();
        if (!this.editor.info().station_id)
          this.editor.changeInfo({ station_id: await this.unit.defaultStation() });
        await soon(this.sources.completeModel().catch(() => undefined));
        const fault = await this.findFault(change);
        const customerId = String(this.editor.info().customer_id);
        return fault ?? (this.editor.oneself() || this.records.isCounterparty(customerId));
      },
      '正在校验数据',
      notSent,
    );
    if (!answer) return false;
    if (typeof answer.result === 'object') return this.refuse(answer.result);
    const customer = this.editor.info() as NamedCustomer;
    const party = answer.result ? {} : await confirmCustomer(this.pages, { customer });
    if (!party) return false;
    // The customer's missing details may just have been filled in.
    const known = Object.entries(asSigner({ ...party })).filter(([, value]) => value);
    this.editor.changeInfo(Object.fromEntries(known));
    if (!(await this.work.run(() => this.store(change), '保存中...'))) return false;
    this.toasts.show('保存成功');
    return true;
  }

  private async findFault(change: ContractChange): Promise<ContractFault | undefined> {
    await this.editor.finishAmounts();
    return findContractFault(change(this.editor.values()), this.editor.editing());
  }

  /** Shows the message, and the field that it is about. */
  private refuse({ message, groupNo, vehicle }: ContractFault): false {
    if (groupNo) this.editor.vehicleGroupIndex.set(groupNo - 1);
    if (vehicle) {
      this.editor.refusedVehicle.set({ id: vehicle.contract_detail_id });
      this.toasts.show(message);
    } else {
      if (groupNo) this.editor.isShow.update((names) => new Set([...names, 'vehicleGroupList']));
      this.toasts.refuse(message);
    }
    return false;
  }

  private async store(change: ContractChange): Promise<void> {
    const build = () => this.editor.buildRequest(change);
    const takeOver = async (stored: ContractReply, request: ContractRequest) => {
      this.editor.takeOver(stored, request);
      // A colleague may have changed it too.
      const fault = await this.findFault(change);
      if (fault) throw fault.message;
    };
    const { unanswered } = this.editor;
    if (unanswered) this.lastSave.goOnAfter(this.editor.requestOf(unanswered));
    await this.keeping.whileSent(change, async () => {
      const saved = this.lastSave.save(build, takeOver);
      this.editor.show(await saved.catch((failure) => this.meetColleague(failure)));
    });
  }

  /** If a save was refused because a colleague had saved before, his changes are shown, and the user can save again. */
  private async meetColleague(failure: unknown): Promise<never> {
    if (failure instanceof TransportFailure || this.editor.type() === 'add') throw failure;
    const contractNo = String(this.editor.info().contract_no);
    const reply = await this.contracts.get(contractNo).catch(() => undefined);
    const hasMet = reply && this.editor.meetColleague(reply);
    throw hasMet ? '合同已被他人修改，已载入最新内容，请核对后再保存' : failure;
  }

  private async hasFiles(): Promise<boolean> {
    const { attConfig } = this.editor;
    while (attConfig.status() === UploadStatus.Uploading)
      if (!(await this.work.ask(() => attConfig.ended(), '附件上传中...', notSent))) return false;
    if (attConfig.status() === UploadStatus.Success) return true;
    this.toasts.show('附件上传失败，请重试或删除');
    return false;
  }

  /**
   * Shows the contract as the server has it now, such as after a change of its loan. If that comes late, and the user has
   * begun to change the contract by then, or has saved or submitted it, his own one stays.
   */
  async reload(): Promise<void> {
    const before = this.editor.info();
    const reply = await this.contracts.get(String(before.contract_no));
    if (!reply) throw noContract;
    if (this.editor.type() === 'check' && this.editor.info() === before) this.editor.show(reply);
  }

  async removeGroup(): Promise<void> {
    const question = '您确定要删除该车型分组？';
    if ((await this.dialogs.ask('确认提示', question, '取消', '删除')) !== '删除') return;
    const { group_id, opCode } = this.editor.group()!.group;
    // Found by its id: if an earlier save has deleted it after all, another group has its index now.
    const remove: ContractChange = (values) => {
      const place = placeOfGroup(values, group_id);
      return place < 0 ? values : removeGroup(values, place);
    };
    if (opCode !== 'CREATE') {
      await this.save(remove);
      return;
    }
    this.editor.vehicleGroupIndex.update((index) => Math.max(0, index - 1));
    this.editor.values.update(remove);
    this.editor.settle();
    this.toasts.show('删除成功');
  }
}
