/*
 * Puts a contract together from its tables and works out the figures that go with it: free
 * vehicles of a model, income and cost lines, and totals for each vehicle group. readContract
 * filters the tables by contract number, adds model data to the groups, derives the lines from the
 * groups and then the totals from the lines. Which vehicles are free isn't read from a mark on the
 * vehicle alone, but also follows from the contracts that name its VIN. These figures are
 * calculated anew at each call.
 */
import { amount, cents, sum } from './amounts';
import { budgetsOfContract, contractBudgets, figuresOf } from './loan-budgets';
import type { Company } from './company';
import type { Row, Tables } from './tables';

/** A contract's tables, each with its id column. */
export const contractParts = {
  vehicle_sale_contract_detail_groups: 'group_id',
  vehicle_sale_contract_detail: 'contract_detail_id',
  vehicle_sale_contract_item_groups: 'item_group_id',
  vehicle_sale_contract_insurance_groups: 'insurance_group_id',
  vehicle_sale_contract_charge_groups: 'charge_group_id',
  vehicle_sale_contract_present_groups: 'present_group_id',
  vehicle_invoices_groups: 'invoice_group_id',
} as const satisfies Partial<Record<keyof Tables, string>>;

export type ContractPart = keyof typeof contractParts;

/** A contract with all its tables and calculated figures. For an unknown number, the tables are empty. */
export function readContract(company: Company, contractNo: string) {
  const { tables } = company;
  const own = (name: ContractPart) => tables[name].filter((row) => row['contract_no'] === contractNo);
  // The calculated fields go into copies, so the stored groups don't gain them. A group whose
  // model is unknown gets null for the model's name and price.
  const groups = own('vehicle_sale_contract_detail_groups').map((group) => {
    const model = modelOf(company, group);
    return {
      ...group,
      product_model: model?.['product_model'] ?? null,
      price_sale_base: model?.['min_sale_price'] ?? null,
      can_use_qty: countFree(company, group['vno_id']),
    };
  });
  const lines = groups.flatMap((group) => earningLines(company, group));
  // The order of the spreads matters: the parts also contain the plain vehicle groups, which the
  // extended copies must replace under the same name.
  return {
    vehicle_sale_contracts: tables.vehicle_sale_contracts
      .filter((row) => row['contract_no'] === contractNo)
      .map((row): Row => ({ ...row, receive_money: row['arrived_money'] ?? null })),
    ...Object.fromEntries(Object.keys(contractParts).map((name) => [name, own(name as ContractPart)])),
    vehicle_sale_contract_detail_groups: groups,
    ...contractBudgets(company, contractNo),
    vw_vehicle_sale_item_details: lines,
    group_overview_info: groups.map((group) => overviewOf(company, group, lines)),
  };
}

export function modelOf({ tables }: Company, group: Row): Row | undefined {
  // Ids are compared as text, so that 12 and "12" mean the same model.
  return tables.vehicle_models.find((model) => String(model['self_id']) === String(group['vno_id']));
}

/** Vehicles in stock or on their way that no contract holds. */
export function freeVehicles(company: Company): Row[] {
  // Collected once before the filter, so that the contracts aren't searched again for each
  // vehicle.
  const held = promisedVehicles(company);
  return company.tables.vehicles.filter(
    (vehicle) => Number(vehicle['entity_status']) <= 30 && !held.has(shortVin(vehicle['vehicle_vin'])),
  );
}

export function countFree(company: Company, modelId: Row[string]): number {
  return freeVehicles(company).filter(({ vno_id }) => String(vno_id) === String(modelId)).length;
}

/** VINs are compared by their last eight characters, since phones may send only these. */
export const shortVin = (vin: Row[string]) => String(vin).slice(-8).toUpperCase();

/** The rows of contracts that hold a vehicle, by its short VIN. */
export function promisedVehicles({ tables }: Company): Map<string, Row> {
  // Once its status reaches 70, a contract no longer holds vehicles, although its rows may still
  // name them.
  const alive = new Set(
    tables.vehicle_sale_contracts
      .filter(({ status }) => Number(status) < 70)
      .map(({ contract_no }) => contract_no),
  );
  // Rows without a VIN must be left out first: shortVin would turn null into the text "NULL" and
  // give them all one key. If two rows name the same vehicle, the later one stays in the map.
  return new Map(
    tables.vehicle_sale_contract_detail
      .filter((row) => row['vehicle_vin'] && alive.has(row['contract_no']))
      .map((row) => [shortVin(row['vehicle_vin']), row]),
  );
}

/** Income and costs of a vehicle group, line by line. */
function earningLines(company: Company, group: Row): Row[] {
  const { tables } = company;
  const group_id = group['group_id'];
  const quantity = amount(group['vehicle_quantity']);
  const line = (item_type: string, item_name: Row[string], income: number, cost: number): Row => ({
    group_id,
    item_type,
    item_name,
    income: cents(income),
    cost: cents(cost),
    profit: cents(income - cost),
  });
  const own = (name: ContractPart) => tables[name].filter((row) => row['group_id'] === group_id);
  // The discount lowers the income, and vehicle_profit is added to the cost. With a price of
  // 300000, a discount of 5000, a reference cost of 280000, a vehicle_profit of 3000 and two
  // vehicles, the income is 590000, the cost 566000 and the profit 24000.
  const price = amount(group['vehicle_price']) - amount(group['discount_amount']);
  const cost = amount(group['vehicle_cost_ref']) + amount(group['vehicle_profit']);
  // Brings three tables with different column names into one form: name, income, cost. The amounts
  // are per vehicle and are multiplied by the quantity below.
  const collected = [
    ...own('vehicle_sale_contract_insurance_groups').map(
      (row) => [row['category_name'], row['category_income'], row['category_cost']] as const,
    ),
    ...own('vehicle_sale_contract_item_groups').map(
      (row) => [row['item_name'], row['income'], row['item_cost']] as const,
    ),
    ...own('vehicle_sale_contract_charge_groups').map(
      (row) => [row['charge_name'], row['income'], row['charge_pf']] as const,
    ),
  ];
  // Loan charges are taken as they stand, without the quantity, and those with status 30 are left
  // out.
  return [
    line('车辆', group['vehicle_vno'], price * quantity, cost * quantity),
    ...collected.map(([name, income, spent]) =>
      line('代收代付', name, amount(income) * quantity, amount(spent) * quantity),
    ),
    ...budgetsOfContract(company, group['contract_no'])
      .filter((budget) => budget['group_id'] === group_id)
      .flatMap((budget) => figuresOf(company, budget).charges)
      .filter((charge) => Number(charge['status']) !== 30)
      .map((charge) =>
        line('消贷', charge['charge_name'], amount(charge['income']), amount(charge['expenditure'])),
      ),
  ];
}

/** The totals of a vehicle group. They are summed up from its lines, so that the two agree. */
function overviewOf(company: Company, group: Row, lines: readonly Row[]): Row {
  const own = lines.filter((line) => line['group_id'] === group['group_id']);
  // Loan lines don't count towards the contract's income, cost and profit. Their profit is the
  // difference of two sums: if all lines earn 25700 and the lines without loans 24500, the loans
  // bring 1200.
  const sold = own.filter((line) => line['item_type'] !== '消贷');
  const model = modelOf(company, group);
  return {
    group_id: group['group_id'],
    裸车限价: model?.['min_sale_price'] ?? null,
    裸车参考成本: model?.['reference_cost'] ?? null,
    合同收入: cents(sum(sold, 'income')),
    合同成本: cents(sum(sold, 'cost')),
    合同利润: cents(sum(sold, 'profit')),
    消贷收益: cents(sum(own, 'profit') - sum(sold, 'profit')),
    remark: model?.['remark'] ?? null,
  };
}
