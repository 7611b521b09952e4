/*
 * Offers the actions that fit the contract's status and the user's rights, and carries them out on
 * the server. The contract is the one in ContractEditor, and replies from the server are shown
 * there again. Requests run through Work, and `withdraw` and `submit` return true only if theirs
 * succeeded.
 */
import { inject, Injectable } from '@angular/core';
import { Approvals } from '@app/core/approval/approvals';
import { Contracts } from '@app/core/contract/contracts';
import { FileViewer } from '@app/core/server/file-viewer';
import { ServerFiles } from '@app/core/server/server-files';
import { Popedoms } from '@app/core/session/popedoms';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import { contractActions } from '@app/domain/contract/contract-actions';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { ContractEditor } from './contract-editor';

const moduleId = 102020;
const { ExportPdf, ReplacementVehicles, SupplyCar } = PopedomCodes.Contract;

/** Submits, withdraws and exports a stored contract. */
@Injectable()
export class ContractWorkflow {
  private readonly approvals = inject(Approvals);
  private readonly contracts = inject(Contracts);
  private readonly dialogs = inject(Dialogs);
  private readonly editor = inject(ContractEditor);
  private readonly popedoms = inject(Popedoms);
  private readonly serverFiles = inject(ServerFiles);
  private readonly toasts = inject(Toasts);
  private readonly viewer = inject(FileViewer);
  private readonly work = inject(Work);

  /** The menu's entries. Approvers can't change a contract and have none. */
  actions(): string[] {
    if (this.editor.isApproval()) return [];
    const may = (code: string) => this.popedoms.isHasPopedom(code);
    // Either of the two supply rights is enough for the supply entry.
    return contractActions(Number(this.editor.info().status), this.editor.isSeller(), {
      maySupply: may(SupplyCar) || may(ReplacementVehicles),
      mayExport: may(ExportPdf),
    });
  }

  /** Tells whether the contract has been withdrawn. */
  async withdraw(action: '撤销' | '作废'): Promise<boolean> {
    // Read before the question is asked, so the request carries the modification time of the
    // contract the user was looking at.
    const { contract_no, modify_time } = this.editor.info();
    const question = `您确定要${action}单据${String(contract_no)}？`;
    // The order of the buttons differs between the two actions, so the answer is compared by its
    // label and not by position. Closing the dialog without the action's label counts as no.
    const buttons = action === '撤销' ? [action, '取消'] : ['取消', action];
    if ((await this.dialogs.ask('确认提示', question, ...buttons)) !== action) return false;
    const change = action === '撤销' ? 'RevokeRecord' : 'ForbidRecord';
    const record = { moduleId, documentNo: String(contract_no), modifyTime: modify_time };
    if (!(await this.work.run(() => this.approvals.withdraw(change, record)))) {
      // The answer may have been lost although it was withdrawn.
      const now = await this.work.ask(() => this.contracts.get(record.documentNo).catch(() => undefined));
      // If the lookup fails too, the contract on show stays as it was.
      if (now?.result) this.editor.show(now.result);
      return false;
    }
    this.toasts.show(`${action}成功`);
    return true;
  }

  async submit(): Promise<boolean> {
    const contractNo = String(this.editor.info().contract_no);
    const done = await this.work.run(() => this.contracts.submit(contractNo));
    if (!done) return false;
    this.toasts.show('提交成功');
    if (done.result.vehicle_sale_contracts?.length) this.editor.show(done.result);
    // Must follow `show`, or the reply's own status could replace this one. It also covers a reply
    // without contract rows, which isn't shown at all.
    this.editor.changeInfo({ status: 20 });
    return true;
  }

  async exportPdf(): Promise<void> {
    const contractNo = String(this.editor.info().contract_no);
    // The path goes without the endpoint's first character. Encoding keeps the number in one
    // parameter: A&1 is sent as A%261.
    const path = `${ApiEndpoints.Contract.ExportPdf.slice(1)}?contractNo=${encodeURIComponent(contractNo)}`;
    // The viewer supplies the progress callback and the abort signal, which must be handed on for
    // the download to report and to be cancelled.
    await this.viewer.openDownload(this.work, (onProgress, signal) =>
      this.serverFiles.downloadByUrl(path, `contract_${contractNo}.pdf`, onProgress, signal),
    );
  }
}
