import { statuses, submit, usersOf } from '../dealership/approval-store';
import type { Company } from '../dealership/company';
import { contractKind } from '../dealership/contracts';
import { loanBudgetKind } from '../dealership/loan-budget-documents';
import { keepFile } from './approvals';
import { addLoan, addSale, addVehicleGroup } from './sale';
import { formerModel } from './stock';
import { onDay, pick } from './turns';

/**
 * The first stored name begins with the time of its upload; the second file is stored under the number of its contract.
 */
const files = ['20261218093015123_营业执照.png', '购车意向书.txt'];

/** The contract that waits for approval (index 2) is overdue. */
const plannedTime = (index: number) => onDay(index === 2 ? -5 : 12 - index * 4);

/** One contract in every status, in addition to the fulfilled ones of `seedPurchase`. */
export function seedContracts(company: Company): void {
  const { tables, staff } = company;
  const [seller, manager] = staff;
  const signed = new Set(tables.vehicle_sale_contracts.map((contract) => contract['customer_id']));
  const customers = tables.interested_customers
    .filter((customer) => signed.has(customer['object_id']))
    .reverse();
  const states = [10, 5, 20, 40, 50, 60, 70, 80, 10, 50];
  states.forEach((status, index) => {
    const customer = pick(customers, index);
    const owner = (index === 8 ? manager : seller).extend.userId;
    const contract = addSale(company, {
      ...vehiclesOf(company, index, 0),
      customer,
      seller: usersOf(company).get(owner),
      signedOn: -index - 2,
      contract: {
        contract_no: `HT${19_000 + index}`,
        contract_code: index % 3 === 1 ? null : `XS-2026-${120 + index}`,
        status: status === statuses.submitted ? statuses.draft : status,
        buy_type: index % 2 ? 10 : 5,
        sale_mode: 30,
        delivery_locus: '本地提车',
        plan_finish_time: plannedTime(index),
        appointed_time: onDay(8 - index * 4),
        approve_time: status >= statuses.agreed ? onDay(-index - 1) : null,
        arrived_money: status === statuses.submitted ? 0 : [0, 100_000, 386_000][index % 3],
        file_urls: status === statuses.submitted ? files.join(';') : null,
      },
    });
    if (index === 2 || index === 9) addVehicleGroup(company, contract, vehiclesOf(company, index, 1));
    if (status !== statuses.submitted) return;
    const contractNo = String(contract['contract_no']);
    keepFile(company, files[0]);
    keepFile(company, contractNo + files[1]);
    submit(company, contractKind, contractNo, owner);
  });
}

function vehiclesOf({ tables }: Company, index: number, group: number) {
  const isFormer = index === 2 && !!group;
  const model = isFormer ? formerModel : pick(tables.vehicle_models.slice(0, 5), index + group * 2);
  const stock = tables.vehicles.filter((vehicle) => vehicle['vno_id'] === model['vno_id']);
  // Some contracts have vehicles of the stock matched to them, each its own; the others still wait for theirs.
  const isMatched = index % 3 === 0 || index === 2;
  return {
    model,
    quantity: group ? 5 : 1 + (index % 3),
    promised: isMatched && !isFormer ? [stock[Math.floor(index / 3)]] : [],
    extras: isFormer || (index === 4 && !group) ? [] : undefined,
    group: { discount_amount: index % 4 === 1 ? 2000 : 0 },
  };
}

/** A loan budget in every status, each for the first vehicle group of a contract. */
export function seedLoanBudgets(company: Company): void {
  const { tables } = company;
  const loans: [contract: number, status: number][] = [
    [0, 10],
    [4, 20],
    [3, 40],
    [9, 50],
    [5, 60],
    [2, 50],
  ];
  for (const [index, status] of loans) {
    const contract = tables.vehicle_sale_contracts.find(
      (row) => row['contract_no'] === `HT${19_000 + index}`,
    )!;
    const group = tables.vehicle_sale_contract_detail_groups.find(
      (row) => row['contract_no'] === contract['contract_no'],
    )!;
    const document_no = `XD${29_000 + index}`;
    addLoan(company, contract, group, {
      document_no,
      status: status === statuses.submitted ? statuses.draft : status,
      // One loan has a charge in each state: new, added later and ended.
      charge: (place) => ({
        status: index === 2 ? 10 * (place + 1) : 10,
        is_reimbursed: status === 50 && place === 1,
      }),
    });
    if (status === statuses.submitted)
      submit(company, loanBudgetKind, document_no, String(contract['seller_id']));
  }
}
