import { inject, signal } from '@angular/core';
import { Contracts } from '@app/core/contract/contracts';
import type { LoanRow } from '@app/domain/contract/contract-row';
import { monthPayRequest } from '@app/domain/contract/loan-figures';

/**
 * The monthly payment of a loan, calculated by the server. An answer is dropped if the loan has been changed meanwhile.
 */
export class MonthPay {
  private readonly contracts = inject(Contracts);
  private readonly known = signal<{ loan: string; pay: LoanRow }>({ loan: '', pay: {} });
  private asked?: { loan: string; answer: Promise<void> };

  /** Takes over the payment that is stored with the loan, if there is one. */
  remember(budget: LoanRow): void {
    const { month_pay, interest } = budget;
    this.asked = undefined;
    this.known.set({ loan: month_pay ? textOf(budget) : '', pay: { month_pay, interest } });
  }

  of(budget: LoanRow): LoanRow {
    const { loan, pay } = this.known();
    return loan === textOf(budget) ? pay : { month_pay: null, interest: null };
  }

  /** Asks for the payment if it isn't known yet, also after a failure. */
  settle(budget: LoanRow): Promise<void> {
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

/** For comparing two loans: a field that the user has entered holds a text instead of the server's number. */
function textOf(budget: LoanRow): string {
  const values = Object.values(monthPayRequest(budget) ?? {});
  return JSON.stringify(values.map((value) => (isNaN(Number(value)) ? value : Number(value))));
}
