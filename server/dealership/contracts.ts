/*
 * Answers the phone's requests about sales contracts: reading, saving, submitting, printing and
 * the lists for the form. The table at the end ties each path to its function, and contractKind
 * tells the approval store how to find a contract and which change of status to allow. Saving is
 * left to saveContract; afterwards the contract is read again, so the reply shows what was stored.
 * Refusals are thrown, not returned.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import {
  contractInitData,
  contractOptions,
  conversions,
  insurances,
  insurers,
  loanCharges,
  otherCharges,
} from '../seed/contract-lists';
import { findApproval, findRecord, statuses, submit, takesPart } from './approval-store';
import { isAsRead } from './changes';
import { isAllowed, type ApprovalKind } from './company';
import { countFree, readContract } from './contract-document';
import { changedMeanwhile, saveContract } from './contract-save';
import { Envelope, Refusal, type Call, type Endpoint } from './endpoint';
import { settleLeads } from './leads';
import { makeFilter, readCondition } from './queries';
import type { Row } from './tables';

export const contractKind: ApprovalKind<Row> = {
  moduleId: 102020,
  moduleName: '车辆销售合同',
  find: ({ tables }, documentNo) =>
    tables.vehicle_sale_contracts.find((contract) => contract['contract_no'] === documentNo),
  summarise: (contract) => ({ amountTotal: contract['contract_money'] }),
  describe: (contract) => contract,
  settle: settleLeads,
  guard(contract, change, call) {
    const { user, params } = call;
    const { userId } = user!.extend;
    // The time is optional: without it the contract isn't compared with what the user read.
    const modifyTime = params.get('modifyTime');
    if (modifyTime && !isAsRead(contract, modifyTime)) throw new Refusal(changedMeanwhile);
    // Has to come before the test for the seller, because others with the right may submit a
    // contract too.
    if (change === statuses.submitted) return guardSubmission(contract, call);
    if (contract['seller_id'] !== userId) throw new Refusal('只有销售员可以进行此操作');
    const status = Number(contract['status']);
    if (change === statuses.voided && !isAllowed(user, PopedomCodes.Contract.Cancellation))
      throw new Refusal('您没有作废合同的权限');
    // Only an agreed contract can be voided, while the other changes need a status below agreed.
    // Once agreed, voiding is thus the one change left here.
    const isPossible = change === statuses.voided ? status === statuses.agreed : status < statuses.agreed;
    if (!isPossible) throw new Refusal('合同当前状态不能进行此操作');
  },
};

function answer(call: Call, contractNo: string): Envelope {
  return new Envelope(readContract(call.company, contractNo));
}

/** The right to the list is one to all contracts. Without it, sellers read their own and approvers what they decide on. */
function detailOf(call: Call): Envelope {
  const { company, params, user } = call;
  const contractNo = params.get('contractNo') ?? '';
  // An unknown number gives no seller, so without the right to the list it ends in the same
  // refusal as somebody else's contract.
  const mayRead =
    isAllowed(user, PopedomCodes.Contract.ContractList) ||
    contractKind.find(company, contractNo)?.['seller_id'] === user!.extend.userId ||
    takesPart(findApproval(company, contractKind, contractNo), user);
  if (!mayRead) throw new Refusal('您没有查看此合同的权限');
  return answer(call, contractNo);
}

function guardSubmission(contract: Row, { user }: Call): void {
  if (!isAllowed(user, PopedomCodes.Contract.SubmitApproval)) throw new Refusal('您没有提交合同的权限');
  const isSeller = contract['seller_id'] === user!.extend.userId;
  // A refused contract goes back to its seller, and nobody else can send it in again, even with
  // the right to submit.
  if (Number(contract['status']) === statuses.refused && !isSeller)
    throw new Refusal('只有销售员可以重新提交合同');
}

function submitContract(call: Call): Envelope {
  const { company, params, user } = call;
  const contractNo = params.get('objId') ?? '';
  guardSubmission(findRecord(company, contractKind, contractNo) as Row, call);
  submit(company, contractKind, contractNo, user!.extend.userId);
  return answer(call, contractNo);
}

/** A small PDF that any viewer opens. The phone shows its progress by the Content-Length. */
function exportPdf({ company, params }: Call): Response {
  const contractNo = params.get('contractNo') ?? '';
  if (!contractKind.find(company, contractNo)) throw new Refusal('合同不存在');
  // Only ASCII letters, digits, _ and - are kept. A bracket or backslash in the number would break
  // the PDF string, and other characters would make the lengths below wrong.
  const text = `BT /F1 18 Tf 72 720 Td (${contractNo.replace(/[^\w-]/g, '')}) Tj ET`;
  // The order matters: each object is numbered by its position, and references such as 4 0 R rely
  // on it. Size is 6 because the count includes object 0, so a further object changes it as well.
  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    '<< /Type /Pages /Kids [3 0 R] /Count 1 >>',
    '<< /Type /Page /Parent 2 0 R /MediaBox [0 0 595 842] /Contents 4 0 R /Resources << /Font << /F1 5 0 R >> >> >>',
    `<< /Length ${text.length} >>\nstream\n${text}\nendstream`,
    '<< /Type /Font /Subtype /Type1 /BaseFont /Helvetica >>',
  ].map((object, index) => `${index + 1} 0 obj\n${object}\nendobj\n`);
  const body = `%PDF-1.4\n${objects.join('')}trailer\n<< /Root 1 0 R /Size 6 >>\n%%EOF\n`;
  // The length counts characters, which equals the bytes as long as the whole body is ASCII.
  return new Response(body, {
    headers: { 'Content-Type': 'application/pdf', 'Content-Length': String(body.length) },
  });
}

/** Catalogues are sent under `data.data`, other lists under `data`. */
const catalogue = (rows: readonly object[]) => () => ({ data: rows });

function vehicleList({ company, params }: Call): Row[] {
  // The filter is made for the name selfId, so the rows are renamed before it is applied.
  const matches = makeFilter(readCondition(params.get('jsonData')), ['selfId']);
  return company.tables.vehicle_models
    .map(({ self_id, detail_config }) => ({ selfId: self_id, detailConfig: detail_config }))
    .filter(matches);
}

function findInsurers({ params }: Call) {
  const matches = makeFilter(readCondition(params.get('jsonData')), ['station_id', 'object_name']);
  return { data: insurers.filter(matches) };
}

function canChangeVin({ company, params }: Call): boolean {
  const id = params.get('contractDetailId');
  // A row that isn't stored, such as one just added on the phone, may change its vehicle. Saving
  // checks deliveries again in keepDelivered.
  const row = company.tables.vehicle_sale_contract_detail.find(
    (detail) => detail['contract_detail_id'] === id,
  );
  if (row?.['real_deliver_time']) throw new Refusal('车辆已交付，不能换车');
  return true;
}

const { Contract } = ApiEndpoints;

/**
 * Export is the one entry that names its right here. Reading, saving and submitting check rights
 * in their own functions, since these depend on the contract and its seller.
 */
export const contractEndpoints: Endpoint[] = [
  {
    path: Contract.InitData,
    answer: ({ company }) =>
      new Envelope({ ...contractInitData, sys_options: contractOptions[company.record.companyNo!] }),
  },
  { path: Contract.ContractDetail, answer: detailOf },
  { path: Contract.SaveContract, answer: (call) => answer(call, saveContract(call)) },
  { path: Contract.SubmitContract, answer: submitContract },
  { path: Contract.ExportPdf, popedom: PopedomCodes.Contract.ExportPdf, answer: exportPdf },
  { path: Contract.CanChangeVIN, answer: canChangeVin },
  {
    path: Contract.GetCanUseQty,
    // An unknown model gives an empty list, not a quantity of 0.
    answer: ({ company, params }) => {
      const vehicleVno = params.get('vehicleVno');
      const model = company.tables.vehicle_models.find((row) => row['vehicle_vno'] === vehicleVno);
      return model ? [{ can_use_qty: countFree(company, model['vno_id']) }] : [];
    },
  },
  { path: Contract.VehicleList, answer: vehicleList },
  { path: Contract.GetConsigns, answer: catalogue(conversions) },
  { path: Contract.GetInsurance, answer: catalogue(insurances) },
  { path: Contract.GetCharge, answer: catalogue(otherCharges) },
  { path: Contract.GetLoanCharge, answer: catalogue(loanCharges) },
  { path: Contract.GetInsuranceCompany, answer: findInsurers },
];
