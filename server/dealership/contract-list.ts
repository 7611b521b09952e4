/*
 * Answers the list of contracts and its totals from one and the same search. Each contract is
 * first joined with its vehicle groups, its vehicles and its last decision into a flat row, then
 * the rows are filtered by user, condition, keyword, VINs and payment. The list sorts what is left
 * and answers one page of it, while the totals sum up all of it. A filter therefore belongs in
 * findContracts, or the two answers would disagree.
 */
import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { BuyTypes } from '../../src/domain/contract/contract-options';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { sum } from './amounts';
import { isAllowed, type Company } from './company';
import { contractKind } from './contracts';
import type { Call, Endpoint, Envelope } from './endpoint';
import { answerPage, makeFilter, readCondition, sortRows } from './queries';
import { groupBy, type Row } from './tables';

/**
 * What a condition in jsonData may refer to. These are names of the rows built below, not of the
 * stored columns: receiveMoney stands for arrived_money, for example.
 */
const columns = [
  'status',
  'contractStatus',
  'user_id',
  'createTime',
  'planFinishTime',
  'receiveMoney',
  'remainMoney',
];
const sortColumns = ['createTime', 'approveTime', 'planFinishTime'];

/** When each contract was last decided on. */
function decisionTimes({ approvals }: Company): Map<unknown, string | undefined> {
  // Steps without a decision, such as a submission, have no agree and are passed over, while a
  // refusal counts as a decision just as an approval does. A contract that nobody has decided on
  // gets undefined, and its row falls back to the stored approve_time.
  return new Map(
    approvals
      .filter(({ kind }) => kind.moduleId === contractKind.moduleId)
      .map(({ documentNo, steps }) => [
        documentNo,
        steps.filter(({ agree }) => agree !== undefined).at(-1)?.time,
      ]),
  );
}

/** Contracts as lists show them, with the VINs of their vehicles beside. */
function contractRows(company: Company): { row: Row; vins: string[] }[] {
  const { tables } = company;
  const decidedAt = decisionTimes(company);
  // Grouped once for all contracts, so that the tables aren't searched again for each of them.
  const groupsOf = groupBy(tables.vehicle_sale_contract_detail_groups, 'contract_no');
  const vehiclesOf = groupBy(tables.vehicle_sale_contract_detail, 'contract_no');
  const buyTypes = new Map(BuyTypes.map(({ name, value }) => [String(value), name]));
  return tables.vehicle_sale_contracts.map((contract) => {
    const groups = groupsOf.get(contract['contract_no']) ?? [];
    const vehicles = vehiclesOf.get(contract['contract_no']) ?? [];
    // Vehicles without a VIN drop out here, so the length of this list is the number of allotted
    // vehicles.
    const vins = vehicles.map((vehicle) => String(vehicle['vehicle_vin'] ?? '')).filter((vin) => vin);
    // A missing amount becomes 0, so that the remainder is still a number: 200000 agreed and 50000
    // received leave 150000.
    const money = Number(contract['contract_money']) || 0;
    const received = Number(contract['arrived_money']) || 0;
    const row = {
      contractNo: contract['contract_no'],
      contractCode: contract['contract_code'],
      status: contract['status'],
      contractStatus: contract['contract_status'],
      customerName: contract['customer_name'],
      buyTypeMeaning: buyTypes.get(String(contract['buy_type'])),
      vehicleGroupInfo: groups
        .map(
          (group) =>
            `${group['vehicle_name'] ?? group['vehicle_vno'] ?? '车型未定'} × ${group['vehicle_quantity']}`,
        )
        .join('，'),
      vehiclePriceTotal: sum(groups, 'vehicle_price_total'),
      arrivedQuantity: vehicles.filter((vehicle) => vehicle['real_deliver_time']).length,
      allottedQuantity: vins.length,
      contractQuantity: sum(groups, 'vehicle_quantity'),
      createTime: contract['create_time'],
      approveTime: decidedAt.get(contract['contract_no']) ?? contract['approve_time'],
      planFinishTime: contract['plan_finish_time'],
      receiveMoney: received,
      remainMoney: money - received,
      user_id: contract['seller_id'],
      seller: contract['seller'],
    };
    // The VINs stay outside the row: the search needs them, but only the row goes into the answer.
    return { row, vins };
  });
}

function findContracts({ company, params, user }: Call): Row[] {
  // Taken out of the condition because a plain comparison would also find unpaid contracts: with
  // 200000 agreed and nothing received, the remainder is above 0 too. Only its presence counts
  // below, not its value.
  const { remainMoney__gt, ...condition } = readCondition(params.get('jsonData'));
  const matches = makeFilter(condition, columns);
  const keyword = params.get('keyword') ?? '';
  const vin = params.get('vehicleVin') ?? '';
  const [chooseVin, match] = [params.get('chooseVin'), params.get('match')];
  const seesAll = isAllowed(user, PopedomCodes.Crm.SkipLevel);
  // All tests must hold. An empty keyword is part of any text and so excludes nothing, and
  // chooseVin only counts if it is "true" or "false". A contract for three vehicles with two VINs
  // passes chooseVin "true", but match only if that is "false" or absent, since not all of its
  // vehicles are allotted.
  const found = contractRows(company).filter(
    ({ row, vins }) =>
      (seesAll || row['user_id'] === user!.extend.userId) &&
      matches(row) &&
      // Phones ask by this for contracts that are paid in part.
      (remainMoney__gt === undefined ||
        (Number(row['receiveMoney']) > 0 && Number(row['remainMoney']) > 0)) &&
      [row['customerName'], row['contractNo'], row['contractCode']].some((text) =>
        String(text ?? '').includes(keyword),
      ) &&
      (!vin || vins.some((own) => own.includes(vin))) &&
      (!['true', 'false'].includes(chooseVin ?? '') || String(vins.length > 0) === chooseVin) &&
      (!match || String(vins.length > 0 && vins.length >= Number(row['contractQuantity'])) === match),
  );
  return found.map(({ row }) => row);
}

function answerList(call: Call): Envelope {
  // Without an order, the newest contracts come first. The direction is passed on in small
  // letters: "planFinishTime ASC" becomes "planFinishTime asc".
  const [column, direction] = (call.params.get('orderBy') || 'createTime DESC').split(' ');
  const sorted = sortRows(findContracts(call), `${column} ${direction?.toLowerCase()}`, sortColumns);
  return answerPage(sorted, call.params);
}

function answerTotals(call: Call) {
  // Neither order nor page is read here, so the sums cover everything that the filters let
  // through.
  const contracts = findContracts(call);
  return {
    contract_quantity: sum(contracts, 'contractQuantity'),
    allotted_quantity: sum(contracts, 'allottedQuantity'),
    arrived_quantity: sum(contracts, 'arrivedQuantity'),
  };
}

/**
 * One permission opens both endpoints, as the totals belong to the same list.
 */
const popedom = PopedomCodes.Contract.ContractList;

export const contractListEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Contract.ContractList, popedom, answer: answerList },
  { path: ApiEndpoints.Contract.ContractTotal, popedom, answer: answerTotals },
];
