/*
 * Pins down how amounts sent as numbers or texts are read and shown, above all that a missing one
 * stays blank or undefined and doesn't turn into 0.
 */
import { boxLines, endingBalance, formatFunds, signedAmount } from './funds';

test.each([
  [1000, '¥1,000'],
  ['0.5', '¥0.5'],
  [-1234.567, '-¥1,234.57'],
  [-0.001, '¥0'],
  [0, '¥0'],
  [null, ''],
  ['', ''],
])('%j of an account reads %j', (amount, text) => expect(formatFunds(amount)).toBe(text));

// A credit of 0 leaves the entry to its debit, whose sign is turned: -20 reads "+20". The digits
// stay as sent, so '35.50' keeps its last zero.
test.each([
  [{ creditAmount: 100, debitAmount: 0 }, '+100', true],
  [{ creditAmount: -20 }, '-20', false],
  [{ creditAmount: '0.00', debitAmount: '35.50' }, '-35.50', false],
  [{ creditAmount: 0, debitAmount: -20 }, '+20', true],
  [{ debitAmount: 7 }, '-7', false],
  [{ creditAmount: 0 }, '-0', false],
])('%j reads %s', (entry, text, isIn) => expect(signedAmount(entry)).toEqual({ text, isIn }));

test('without any amount an entry shows none, and an account no balance', () => {
  expect(signedAmount({ creditAmount: null })).toBeUndefined();
  // One missing amount, here the debit, is enough to leave the balance undefined.
  expect(endingBalance({ beginningBalance: 5, creditAmount: 1 })).toBeUndefined();
  expect(endingBalance({ beginningBalance: '1000.50', creditAmount: '200', debitAmount: 50 })).toBe(1150.5);
});

test.each([
  ['车款', ['车款']],
  ['保证金', ['保证金']],
  ['保险费用', ['保险', '费用']],
  ['配件采购款', ['配件', '采购']],
  [null, ['']],
])('%j stands in its box as %j', (kind, lines) => expect(boxLines(kind)).toEqual(lines));
