/*
 * Fills the tables for accounts, account entries and other receivables with demo rows. The
 * accounts get ids from 301 on, and the entries refer to them by fixed numbers. One helper builds
 * an entry from a payment pattern and an index, and the index also varies amount, number and
 * summary. Customers, counterparties and stations must exist before, because the rows take their
 * names from them. The three tables are replaced, not extended.
 */
import type { Company } from '../dealership/company';
import type { Row } from '../dealership/tables';
import { daysFromNow } from '../dealership/times';
import { onDay, pick } from './turns';

type Account = [name: string, type: string, kind: string, bank: string | null, opening: number | string];
/**
 * The order matters: the position gives the account id, so the first row is 301, the third 303 and
 * the fourth 304, as used for the entries below. One opening balance is text, so readers of this
 * column must handle both types.
 */
const accounts: Account[] = [
  ['基本结算户', '银行账户', '活期', '中国工商银行徐州铜山支行', 1_862_400.55],
  ['按揭保证金专户', '保证金账户', '死期', '中国建设银行济宁梁山支行', '3000000.00'],
  ['城东服务站备用金', '现金', '现金', null, 25_000],
  ['车辆采购一般结算户（江苏银行徐州分行营业部）', '银行账户', '活期', '江苏银行徐州分行营业部', 640_218.3],
];

/** Typical payments. Income is positive, expenses are negative. */
const movements: [kind: string, document: string, amount: number][] = [
  ['车款', '车辆销售合同', 186_000],
  ['配件采购款', '物资采购单', -42_350.6],
  ['保险费用', '保险代理单', -9_860],
  ['订金', '车辆销售合同', 20_000],
  ['维修款', '维修结算单', 3_268.45],
  ['保证金', '贷款预算', -10_000],
  ['工资', '工资发放单', -68_400.02],
  ['上牌代办费', '代收代付单', 800],
];

/** Accounts, a year of their entries, and debts that don't come from vehicle sales. */
export function seedFinance({ record, tables, stations }: Company): void {
  const customers = tables.interested_customers;
  tables.funds_accounts = accounts.map(
    ([account_name, account_type, account_kind, bank, opening], index) => ({
      account_id: 301 + index,
      account_name,
      account_type,
      account_kind,
      account_no: bank && `11060${String(200_000_000 + index * 8_765_431)}`,
      bank_account_name: bank && record.companyName,
      bank_name: bank,
      opening_balance: opening,
    }),
  );

  const entry = (account_id: number, index: number, document_time: string): Row => {
    const [amount_type, document_type, amount] = pick(movements, index);
    // Raises the amount by 0 to 4 percent and rounds to cents: 3268.45 at index 4 gives 339918.8,
    // then 339919, then 3399.19. The sign is dropped because credit and debit have separate
    // columns.
    const size = Math.round(Math.abs(amount) * (100 + (index % 5))) / 100;
    return {
      account_id,
      amount_type,
      document_type,
      credit_amount: amount > 0 ? size : 0,
      // Entries that came from an older program hold amounts as text.
      debit_amount: amount > 0 ? 0 : index % 3 ? size : size.toFixed(2),
      document_time,
      document_no: `SF${2_600_000_300 + index}`,
      object_name:
        amount_type === '工资'
          ? '本公司员工'
          : pick(amount > 0 ? customers : tables.related_objects, index)['object_name'],
      station_name: pick(stations, index).stationName,
      summary: index % 4 ? `${document_type}${amount > 0 ? '收款' : '付款'}` : null,
    };
  };
  // The minutes count down from 59 and keep two digits only up to index 49; the longest list that
  // uses this ends at 45.
  const timeOfDay = (index: number) => `${10 + (index % 7)}:${59 - index}:07`;
  const main = Array.from({ length: 46 }, (_, index) =>
    entry(301, index, daysFromNow(-Math.floor(index / 3), index < 3 ? undefined : timeOfDay(index))),
  );
  // A supplier has paid something back.
  Object.assign(main[1], { debit_amount: -1_250.5, credit_amount: 0, summary: '退回多付货款' });
  const older = Array.from({ length: 24 }, (_, index) => entry(304, index, onDay(-15 * (index + 1))));
  // The fixed index 4 gives all five entries the same payment, amount and document number; only
  // their days differ.
  const petty = Array.from({ length: 5 }, (_, index) => entry(303, 4, onDay(-index - 1)));
  tables.funds_entries = [...main, ...older, ...petty];

  const businesses = ['保险业务', '配件业务', '维修业务', '消贷业务', '车辆销售待收', '其他业务'];
  // Every fifth amount is text, such as '42500.50' at index 5. Every third debt is due in 10 -
  // index * 8 days, so index 0 has ten days left and index 3 is 14 days overdue.
  tables.other_receivables = Array.from({ length: 42 }, (_, index) => ({
    receivable_id: `or${index}`,
    business_name: pick(businesses, index),
    object_name: pick(customers, index % 9)['object_name'],
    left_real: index % 5 ? 12_400.35 + index * 2_311.2 : (38_000.5 + index * 900).toFixed(2),
    document_time: onDay(-index * 16),
    due_time: onDay(index % 3 ? 20 + index : 10 - index * 8),
  }));
}
