import { inject, signal } from '@angular/core';
import { Contracts } from '@app/core/contract/contracts';
import type { ContractRow } from '@app/domain/contract/contract-row';
import { monthPayRequest } from '@app/domain/contract/loan-figures';

/** What a loan costs a month. The server's answer counts only for the loan that it was asked about. */
export class MonthPay {
  private readonly contracts = inject(Contracts);
  private readonly known = signal<{ loan: string; pay: ContractRow }>({ loan: '', pay: {} });
  private asked?: { loan: string; answer: Promise<void> };

  /** A stored loan brings its own, if it was ever worked out. */
  remember(budget: ContractRow): void {
    const { month_pay, interest } = budget;
    this.asked = undefined;
    this.known.set({ loan: month_pay ? textOf(budget) : '', pay: { month_pay, interest } });
  }

  of(budget: ContractRow): ContractRow {
    const { loan, pay } = this.known();
    return loan === textOf(budget) ? pay : { month_pay: null, interest: null };
  }

  /** Sees to it that the answer is there; one that failed is asked for again. */
  settle(budget: ContractRow): Promise<void> {
    const request = monthPayRequest(budget);
    const loan = textOf(budget);
    if (!request || this.known().loan === loan) this.asked = undefined;
    else if (this.asked?.loan !== loan) this.asked = { loan, answer: this.ask(request, loan) };
    return this.asked?.answer ?? Promise.resolve();
  }

  private async ask(request: Record<string, unknown>, loan: string): Promise<void> {
    try {
      const pay = await this.contracts.monthPay(request);
      if (this.asked?.loan === loan) this.known.set({ loan, pay });
    } catch (failure) {
      if (this.asked?.loan === loan) this.asked = undefined;
      throw failure;
    }
  }
}

/** Fields that were looked into hold texts where numbers came from the server. */
function textOf(budget: ContractRow): string {
  const values = Object.values(monthPayRequest(budget) ?? {});
  return JSON.stringify(values.map((value) => (isNaN(Number(value)) ? value : Number(value))));
}
