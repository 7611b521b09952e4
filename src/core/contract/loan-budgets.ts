/*
 * Loads, saves and submits loan budgets through `Api`. Saving and submitting hand their requests
 * to `Changes` under the same 'contracts' name that sales contracts use, while reading goes to
 * `Api` alone.
 */
import { inject, Injectable } from '@angular/core';
import type { CatalogueEntry } from '@app/domain/contract/contract-row';
import type { LoanBudgetDocument } from '@app/domain/contract/loan-budget';
import type { CodeMeaning } from '@app/domain/customer/code-lists';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { withoutNullRows } from '@app/domain/server/records';
import { Changes } from '../lists/changes';
import { Api } from '../server/api';

export interface LoanBudgetInitData {
  money_type?: CodeMeaning[];
  /** Charges with which every new budget begins. */
  default_charge_catalog?: CatalogueEntry[];
}

/** All requests about loan budgets. Their replies have the tables at the top level, not under `data`. */
@Injectable({ providedIn: 'root' })
export class LoanBudgets {
  private readonly api = inject(Api);
  private readonly changes = inject(Changes);

  async initData(): Promise<LoanBudgetInitData> {
    return (await this.api.get(ApiEndpoints.Budget.GetInitData)).lists();
  }

  async get(documentNo: string): Promise<LoanBudgetDocument> {
    const reply = await this.api.post(ApiEndpoints.Budget.GetLoanBudgetDetail, { documentNo });
    // Null rows are removed from the tables here, so callers needn't check each row.
    return withoutNullRows(reply.lists<LoanBudgetDocument>());
  }

  /** Gives the budget as stored. */
  async save(document: LoanBudgetDocument): Promise<LoanBudgetDocument> {
    // The whole document travels as one JSON text in the `jsonData` parameter.
    const jsonData = JSON.stringify(document);
    const request = this.api.post(ApiEndpoints.Budget.SaveLoanBudget, { jsonData });
    // `tell` gets the promise of a request that has already begun, and its result is what the
    // caller receives.
    return (await this.changes.tell('contracts', request)) as LoanBudgetDocument;
  }

  /**
   * Sends only the budget's number and modification time, not its contents, so changes on the
   * screen must have been saved before this is called.
   */
  async submit(documentNo: string, modifyTime: unknown): Promise<void> {
    const request = this.api.post(ApiEndpoints.Office.Approval.SubmitRecordByMobile, {
      documentNo,
      moduleId: '101803',
      modifyTime: (modifyTime as string | undefined) ?? null,
    });
    // The reply isn't returned, but waiting for it lets a failed request reject this call.
    await this.changes.tell('contracts', request);
  }
}
