/*
 * Answers queries about money accounts: lists and totals, for accounts and for the entries of one
 * account. Balances are worked out for each request from an account's opening balance and its
 * entries, and nothing is written back to the tables. The account queries share `movementsOf`, and
 * the entry queries share `findEntries`, so a list and its totals follow the same arithmetic.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { amount, cents, sum } from './amounts';
import type { Company } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { readRecord, textOf } from './json';
import { answerPage, contains } from './queries';
import { groupBy, type Row } from './tables';
import { now, readTime } from './times';

/** The first and the last second, including both. */
type Period = readonly [begin: string, end: string];

/**
 * Both ends are required. A begin after the end isn't refused, but no entry lies within such a
 * period.
 */
function readPeriod({ params }: Call): Period {
  const sent = readRecord(params.get('searchCriteria'));
  const [begin, end] = ['beginTime', 'endTime'].map((name) => readTime(textOf(sent, name)));
  if (!begin || !end) throw new Refusal('请选择开始时间和结束时间');
  return [begin, end];
}

/**
 * Times are compared as texts, which works because they run from year to second. An entry without
 * a time reads "null", which sorts after digits, so it is neither within a period nor before it.
 */
const timeOf = (entry: Row) => String(entry['document_time']);
const isWithin =
  ([begin, end]: Period) =>
  (entry: Row) =>
    timeOf(entry) >= begin && timeOf(entry) <= end;

/** What came in less what went out. */
const balanceOf = (entries: readonly Row[]) => sum(entries, 'credit_amount') - sum(entries, 'debit_amount');

/**
 * Expects the entries of this account only. With an opening balance of 1000, earlier entries of
 * +200 and -50 and a credit of 300 in the period, `beginning` is 1150 and `credit` is 300. Later
 * entries have no effect.
 */
function movementsOf(account: Row, entries: readonly Row[], period: Period) {
  const own = entries.filter(isWithin(period));
  // Strictly before the begin, so an entry at that very second counts in the period and not in the
  // beginning balance as well.
  const before = entries.filter((entry) => timeOf(entry) < period[0]);
  return {
    beginning: cents(amount(account['opening_balance']) + balanceOf(before)),
    credit: cents(sum(own, 'credit_amount')),
    debit: cents(sum(own, 'debit_amount')),
    creditCount: own.filter((entry) => amount(entry['credit_amount'])).length,
    debitCount: own.filter((entry) => amount(entry['debit_amount'])).length,
  };
}

/**
 * One matching column is enough. An empty column is searched as an empty text, not as "null".
 */
const includes = (row: Row, columns: readonly string[], keyword: string) =>
  columns.some((column) => contains(String(row[column] ?? ''), keyword));

/** Each account with what has happened on it this month. */
function listAccounts({ company: { tables }, params }: Call) {
  const keyword = textOf(readRecord(params.get('searchCriteria')), 'keyword');
  const entries = groupBy(tables.funds_entries, 'account_id');
  // From the first second of the month until now, whatever dates the request holds. At "2026-03-15
  // 10:00:00" it begins with "2026-03-01 00:00:00".
  const month: Period = [`${now().slice(0, 7)}-01 00:00:00`, now()];
  const rows = tables.funds_accounts
    .filter((account) => includes(account, ['account_name', 'account_no', 'bank_account_name'], keyword))
    .map((account) => {
      const moved = movementsOf(account, entries.get(account['account_id']) ?? [], month);
      return {
        accountId: account['account_id'],
        accountName: account['account_name'],
        accountTypeMeaning: account['account_type'],
        accountKindMeaning: account['account_kind'],
        accountNo: account['account_no'],
        bankAccountName: account['bank_account_name'],
        bankName: account['bank_name'],
        // The database gives this amount as a text.
        beginningBalance: moved.beginning.toFixed(2),
        creditAmount: moved.credit,
        debitAmount: moved.debit,
        creditCount: moved.creditCount,
        debitCount: moved.debitCount,
      };
    });
  return answerPage(rows, params);
}

/**
 * Unlike the list of accounts, this takes the period from the request and ignores a keyword, so it
 * covers all accounts.
 */
function totalAccounts(call: Call) {
  const { funds_accounts, funds_entries } = call.company.tables;
  const entries = groupBy(funds_entries, 'account_id');
  const period = readPeriod(call);
  const moved = funds_accounts.map((account) =>
    movementsOf(account, entries.get(account['account_id']) ?? [], period),
  );
  const total = (name: keyof (typeof moved)[number]) => cents(sum(moved, name));
  const [totalBeginningBalance, totalCreditAmount, totalDebitAmount] = [
    total('beginning'),
    total('credit'),
    total('debit'),
  ];
  // The ending balance follows from the other three totals: 1150 + 300 - 100 gives 1350.
  return {
    totalBeginningBalance,
    totalEndingBalance: cents(totalBeginningBalance + totalCreditAmount - totalDebitAmount),
    totalCreditAmount,
    totalCreditCount: total('creditCount'),
    totalDebitAmount,
    totalDebitCount: total('debitCount'),
  };
}

/** The entries of an account that are asked for, the latest first, each with the account's balance after it. */
function findEntries(call: Call): Row[] {
  const { tables }: Company = call.company;
  const sent = readRecord(call.params.get('searchCriteria'));
  // Ids are compared as texts, since the request may send a number or a text.
  const account = tables.funds_accounts.find(
    (row) => String(row['account_id']) === textOf(sent, 'accountId'),
  );
  if (!account) throw new Refusal('资金账户不存在');
  // Runs through all entries of the account, oldest first. Period and keyword may only be applied
  // afterwards: with an opening balance of 100 and entries of +50 and -30, the second must show
  // 120 even if the first is filtered out, not 70.
  let balance = amount(account['opening_balance']);
  // `filter` makes a new array, so `sort` and `reverse` leave the table's order alone. Entries of
  // the same second keep their table order in the sort and are then reversed with the rest.
  return tables.funds_entries
    .filter((entry) => entry['account_id'] === account['account_id'])
    .sort((a, b) => timeOf(a).localeCompare(timeOf(b)))
    .map((entry): Row => {
      balance = cents(balance + balanceOf([entry]));
      // A copy, so that the balance doesn't end up in the stored entry.
      return { ...entry, account_balance: balance };
    })
    .reverse()
    .filter(isWithin(readPeriod(call)))
    .filter((entry) =>
      includes(entry, ['object_name', 'document_no', 'amount_type'], textOf(sent, 'keyword')),
    )
    .map((entry) => ({
      ...entry,
      account_name: account['account_name'],
      account_type: account['account_type'],
      account_no: account['account_no'],
    }));
}

function listEntries(call: Call) {
  const rows = findEntries(call).map((entry) => ({
    amountTypeMeaning: entry['amount_type'],
    documentType: entry['document_type'],
    creditAmount: entry['credit_amount'],
    debitAmount: entry['debit_amount'],
    documentTime: entry['document_time'],
    objectName: entry['object_name'],
    accountBalance: entry['account_balance'],
    documentNo: entry['document_no'],
    stationName: entry['station_name'],
    accountName: entry['account_name'],
    accountTypeMeaning: entry['account_type'],
    accountNo: entry['account_no'],
    summary: entry['summary'],
  }));
  return answerPage(rows, call.params);
}

/**
 * Uses the same period and keyword as the list but no paging, so the totals cover all its pages.
 */
function totalEntries(call: Call) {
  const entries = findEntries(call);
  return {
    totalDebitAmount: cents(sum(entries, 'debit_amount')),
    totalCreditAmount: cents(sum(entries, 'credit_amount')),
  };
}

const { AccountAll, CapitalAccount, DetailAll, InDetail } = ApiEndpoints.Finance.MoneyQuery;
const popedom = PopedomCodes.Finance.MoneyQuery;

export const fundsEndpoints: Endpoint[] = [
  { path: AccountAll, popedom, answer: listAccounts },
  { path: CapitalAccount, popedom, answer: totalAccounts },
  { path: InDetail, popedom, answer: listEntries },
  { path: DetailAll, popedom, answer: totalEntries },
];
