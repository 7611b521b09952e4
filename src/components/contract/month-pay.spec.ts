/*
 * Checks `MonthPay` against a server whose answers the test releases by hand. Each request adds an
 * entry to `answers`, so the length of this array counts the requests. `settle` sends its request
 * before it returns, which is why an answer can be released directly after the call.
 */
import { TestBed } from '@angular/core/testing';
import { Contracts } from '@app/core/contract/contracts';
import { MonthPay } from './month-pay';

/**
 * These loans differ only in their amount, and each carries a stored payment of 7.
 */
const loan = (loan_amount: number) => ({ loan_amount, interest_rate: 0, period_number: 10, month_pay: 7 });

test('a monthly payment counts only for the loan that it was asked for, and is asked for again after a failure', async () => {
  const answers: { resolve: (pay: object) => void; reject: (failure: string) => void }[] = [];
  const monthPay = () => new Promise<object>((resolve, reject) => answers.push({ resolve, reject }));
  TestBed.configureTestingModule({ providers: [{ provide: Contracts, useValue: { monthPay } }] });
  const pay = TestBed.runInInjectionContext(() => new MonthPay());
  pay.remember(loan(1));
  await pay.settle(loan(1));
  expect(answers).toHaveLength(0);
  expect(pay.of(loan(1))).toMatchObject({ month_pay: 7 });
  expect(pay.of(loan(2))).toMatchObject({ month_pay: null });

  // Loan 3 is settled twice but asked for once, as the second call shares the pending answer.
  const settled = [pay.settle(loan(2)), pay.settle(loan(3)), pay.settle(loan(3))];
  expect(answers).toHaveLength(2);
  // The answers arrive in reverse order, and the late one for loan 2 mustn't replace that for loan
  // 3.
  answers[1].resolve({ month_pay: 3 });
  answers[0].resolve({ month_pay: 2 });
  await Promise.all(settled);
  expect(pay.of(loan(3))).toEqual({ month_pay: 3 });

  pay.remember({ ...loan(5), month_pay: null });
  const unknown = pay.settle(loan(5));
  answers[2].resolve({ month_pay: 5 });
  await unknown;
  expect(pay.of(loan(5))).toEqual({ month_pay: 5 });

  const failing = pay.settle(loan(4));
  answers[3].reject('忙');
  await expect(failing).rejects.toBe('忙');
  // The failure has cleared the pending request, so the same loan is asked for again.
  const again = pay.settle(loan(4));
  answers[4].resolve({ month_pay: 4 });
  await again;
  expect(pay.of(loan(4))).toEqual({ month_pay: 4 });
});
