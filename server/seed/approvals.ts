import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { decide, statuses, submit } from '../dealership/approval-store';
import { approvalKinds } from '../dealership/approvals';
import type { Company, OfficeDocument } from '../dealership/company';
import { submitPaymentRequest } from '../dealership/payment-requests';
import { waitingDocuments } from './office-documents';
import { onDay, pick } from './turns';

const picture = readFileSync(join(import.meta.dirname, '../../public/assets/imgs/logo.png'));

/** Documents of every form that wait for the manager's approval, and some that she has already decided on. */
export function seedApprovals(company: Company): void {
  const [seller, manager, accountant] = company.staff.map(({ extend }) => extend.userId);
  for (const { moduleId } of approvalKinds) company.approvers.set(Number(moduleId), [manager]);
  company.approvers.set(401010, [manager, accountant]);

  seedDecided(company, manager, [seller, 'u4002', accountant]);
  seedEntries(company);
  seedPaymentRequests(company, seller, manager);
  waitingDocuments().forEach(({ files = [], ...document }, index, { length }) => {
    const submitter = pick([seller, accountant, 'u4003', 'u4006'], index);
    submitDocument(company, document, submitter, onDay(Math.min(-1, index + 3 - length)));
    for (const name of files) keepFile(company, document.documentNo + name);
  });
}

/** Adds reimbursements that all wait for one approver. */
export function seedInbox(company: Company, approver: string, count: number): void {
  const moduleId = 355510;
  company.approvers.set(moduleId, [approver]);
  for (let index = 0; index < count; index++) {
    const document = {
      moduleId,
      documentNo: `FY${2700000000 + index}`,
      amountTotal: 80.5 + index,
      content: {},
    };
    submitDocument(company, document, pick(['u4002', 'u4003', 'u4006'], index), onDay(-index % 30));
  }
}

function submitDocument(
  company: Company,
  document: Omit<OfficeDocument, 'status'>,
  userId: string,
  time: string,
) {
  company.officeDocuments.push({ ...document, status: statuses.draft });
  const kind = approvalKinds.find(({ moduleId }) => Number(moduleId) === document.moduleId)!;
  return submit(company, kind, document.documentNo, userId, time);
}

/**
 * Stores a small file under a name. A stored name begins with the time of its upload or with the number of its
 * document.
 */
export function keepFile({ files }: Company, name: string): void {
  const isPicture = name.endsWith('.png');
  files.set(name, {
    name,
    type: isPicture ? 'image/png' : 'text/plain',
    bytes: isPicture ? new Uint8Array(picture) : new TextEncoder().encode(name),
    modified: onDay(-9),
  });
}

/** More than one page of documents that were decided long ago, some of them refused. */
function seedDecided(company: Company, manager: string, submitters: readonly string[]): void {
  const count = 27;
  for (let index = 0; index < count; index++) {
    const amount = 120 + index * 37.5;
    const day = index - count - 2;
    const reimbursement = {
      moduleId: 355510,
      documentNo: `FY${2600000100 + index}`,
      amountTotal: index % 9 === 4 ? null : amount,
      documentAmount: amount,
      content: {
        reimburseAmount: amount,
        reimburseTime: onDay(day),
        remark: pick(['拜访客户的燃油费', '展厅用品', '客户接待餐费'], index),
        chargeDetail: [{ expenseName: pick(['燃油费', '办公费', '招待费'], index), expenseAmount: amount }],
      },
    };
    const document = submitDocument(company, reimbursement, pick(submitters, index), onDay(day));
    const agree = index % 7 !== 3;
    const remark = agree ? '' : '发票抬头不对，请重新开具后再提交。';
    decide(company, document, manager, { agree, remark, pics: '', fileUrls: '' }, onDay(day + 1));
  }
}

/**
 * Amounts that can still be requested: more than one page for the first payee, a few for the second, who has no bank
 * account.
 */
function seedEntries({ tables, stations }: Company): void {
  const [first, second] = tables.related_objects;
  const kinds = [
    ['保险代理单', '保险业务'],
    ['车辆改装单', '维修业务'],
    ['物资采购单', '配件业务'],
  ];
  const entries = Array.from({ length: 27 }, (_, index) => {
    const isFirst = index < 24;
    const [document_type, business_name] = pick(kinds, index);
    return {
      entry_id: `e${100 + index}`,
      object_id: (isFirst ? first : second)['object_id'],
      document_type,
      business_name,
      document_no: `YW${2600000200 + index}`,
      left_real: [100.1, 200.2][index] ?? 350 + index * 120.5,
      document_time: onDay(-index * 21),
      due_time: onDay(index % 3 ? 15 + index : -index * 9),
      summary:
        index % 3 === 2
          ? null
          : `车架号 LTESTYH42505600${10 + index}\n客户 ${pick(['张建国', '刘志强'], index)}`,
      station_id: pick(stations, Math.floor(index / 8)).stationId,
      amount_type: isFirst && index < 16 ? 80 : 70,
    };
  });
  // Refunds to customers can be requested like payments to suppliers.
  const refunds = [
    ['车辆退款单', '车辆业务', 186_000],
    ['保证金退还单', '消贷业务', 10_000],
    ['优惠返还单', '其他业务', 2_400.5],
  ] as const;
  tables.finance_document_entries = [
    ...entries,
    ...Array.from({ length: 12 }, (_, index) => {
      const [document_type, business_name, left_real] = pick(refunds, index);
      return {
        entry_id: `e${200 + index}`,
        object_id: pick(tables.interested_customers, index % 5)['object_id'],
        document_type,
        business_name,
        document_no: `YW${2600000300 + index}`,
        left_real,
        document_time: onDay(-index * 40),
        due_time: onDay(index % 2 ? 30 : -index * 20),
        summary: null,
        station_id: stations[0].stationId,
        amount_type: 80,
      };
    }),
  ];
}

/** One payment request that waits for the manager, and one with a picture that she has already agreed to. */
function seedPaymentRequests(company: Company, seller: string, manager: string): void {
  const [payee, other] = company.tables.related_objects;
  const entries = company.tables.finance_document_entries.slice(2, 4);
  const sent = { arapTime: onDay(9).slice(0, 10), remark: '十二月保险代理费，按合同约定月底前支付。' };
  const waiting = {
    ...sent,
    objectId: payee['object_id'],
    accountBank: payee['account_bank'],
    accountNo: payee['account_no'],
    requestAmount: entries.reduce((sum, entry) => sum + Number(entry['left_real']), 0),
    chargeDetail: entries,
  };
  const halfway = {
    ...sent,
    objectId: other['object_id'],
    requestType: '60',
    detailType: '12',
    requestAmount: 5000,
  };
  submitPaymentRequest(company, JSON.stringify(waiting), seller, onDay(-1));
  const document = submitPaymentRequest(company, JSON.stringify(halfway), seller, onDay(-2));
  const pics = '20261201093000000_报价单.png';
  keepFile(company, pics);
  decide(company, document, manager, { agree: true, remark: '价格已核对', pics, fileUrls: '' }, onDay(-1));
}
