/*
 * Combines the customer lists and the contract lists into one object for forms. Both requests run
 * at the same time, and if either fails, the whole call fails.
 */
import { inject, Injectable } from '@angular/core';
import type { ContractBaseData } from '@app/domain/contract/form-rows';
import { SysInfo } from '../server/sys-info';
import { Contracts } from './contracts';

/** The option lists for the fields of contracts and loan budgets. */
@Injectable({ providedIn: 'root' })
export class ContractLists {
  private readonly contracts = inject(Contracts);
  private readonly sysInfo = inject(SysInfo);

  async get(): Promise<ContractBaseData> {
    const [base, { base_others, sys_options = {}, ...lists }] = await Promise.all([
      this.sysInfo.getCustomerBaseData(),
      this.contracts.initData(),
    ]);
    // A list in `base_others` replaces a top-level one of the same name, and entries that aren't
    // arrays are dropped.
    const codes = Object.entries({ ...lists, ...base_others }).filter(([, list]) => Array.isArray(list));
    return { ...base, codes: Object.fromEntries(codes), options: sys_options };
  }
}
