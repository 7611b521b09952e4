/*
 * Creates sample stock-takings and takes them through the approval store, so that their statuses
 * come from `submit`, `decide` and `withdraw` instead of being written by hand. Each submitted
 * document is generated, cut to twelve lines, counted and then submitted a day later. The list of
 * approvers on the company changes between submissions, so their sequence matters.
 */
import { decide, submit, withdraw, statuses } from '../dealership/approval-store';
import { findStaff, type Company, type StockTaking } from '../dealership/company';
import { generate, stockTakingKind } from '../dealership/stock-taking';
import { onDay, pick } from './turns';

/** Counts the first lines of a document; some counts differ from the books. */
function count(document: StockTaking, lines = document.lines.length): void {
  // Expects a creator in the form `name(number)`.
  const [userName, userNo] = document.creator.replace(')', '').split('(');
  document.lines.slice(0, lines).forEach((line, index) => {
    const surplus = pick([0, 0, 1, 0, -2, 0, 0], index);
    // A count can't go below zero: with 1 in stock and a difference of -2, it is 0. Equality is
    // judged afterwards, so a line without stock still agrees with the books and gets no remark.
    const quantityFact = Math.max(0, line.quantityStock + surplus);
    const isEqual = quantityFact === line.quantityStock;
    Object.assign(line, {
      quantityFact,
      checkStatus: 1,
      checkTime: `${document.createTime.slice(0, 10)} 14:${String(index % 60).padStart(2, '0')}:20.000`,
      checkUserNo: userNo,
      checkUserName: userName,
      remark: isEqual ? null : pick(['上次盘点后未入账', '', '维修领用未登记，已与车间核对'], index),
    });
  });
}

/** Stock-takings in every status: three to be counted, the others waiting for approval or decided. */
export function seedStockTakings(company: Company): void {
  const [clerk, colleague] = ['4009', '4014'].map((userNo) => findStaff(company, userNo)!);
  const [manager, accountant] = ['u2001', '3'];
  const make = (days: number, user = clerk, stationId = '1', lines?: number) => {
    const document = generate(company, { stationId }, user, onDay(days));
    // The first parts of a station are sold out, so short documents take the last ones.
    if (lines) document.lines = document.lines.slice(-lines);
    return document;
  };
  const submitOn = (days: number, user = clerk) => {
    const document = make(days, user, '1', 12);
    count(document);
    Object.assign(document, { departmentId: '101', departmentName: '销售一部', remark: '月末抽盘' });
    const approval = submit(
      company,
      stockTakingKind,
      document.documentNo,
      user.extend.userId,
      onDay(days + 1),
    );
    return { document, approval };
  };
  const decision = { agree: true, remark: '', pics: '', fileUrls: '' };

  decide(company, submitOn(-40).approval, manager, decision, onDay(-38));
  const refusal = { ...decision, agree: false, remark: '盘亏较多，请复盘后再提交。' };
  decide(company, submitOn(-33).approval, manager, refusal, onDay(-31));
  const { documentNo } = submitOn(-24, colleague).document;
  withdraw(company, stockTakingKind, documentNo, statuses.revoked, colleague.extend.userId);

  // Two approvers are listed while the next document is submitted, and only the manager decides on
  // it here. The single approver is put back before the last submission.
  company.approvers.set(Number(stockTakingKind.moduleId), [manager, accountant]);
  decide(company, submitOn(-12).approval, manager, decision, onDay(-10));
  company.approvers.set(Number(stockTakingKind.moduleId), [manager]);
  submitOn(-5);

  make(-4);
  const half = make(-3, clerk, '12', 16);
  // Eight of the sixteen lines are counted, which leaves this document half done.
  count(half, 8);
  make(-2, colleague, '1', 9);
}
