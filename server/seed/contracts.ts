import { statuses, submit } from '../dealership/approval-store';
import type { Company } from '../dealership/company';
import { contractKind } from '../dealership/contracts';
import { loanBudgetKind } from '../dealership/loan-budget-documents';
import type { Row } from '../dealership/tables';
import { keepFile } from './approvals';
import { loanCharges } from './contract-lists';
import { onDay, pick } from './sales';

const strains = ['远航', '山岳', '城际'];
const models: [vno: string, name: string, price: number | null, least: number | null, cost: number][] = [
  ['YH-4250560', '远航 560 牵引车', 386_000, 372_000, 351_200.5],
  ['YH-4250500', '远航 500 牵引车', 358_000, 345_000, 327_400],
  ['SY-3310430', '山岳 430 自卸车', 412_000, 398_000, 374_900],
  ['SY-3310380', '山岳 380 自卸车', null, 361_000, 342_300],
  ['CJ-1180220', '城际 220 载货车', 168_000, null, 149_800],
];

/** Sold once, and no longer known. */
const formerModel: Row = {
  vno_id: 19,
  vehicle_vno: 'CJ-1160180',
  short_name_vno: '1160180',
  vehicle_name: '城际 180 载货车',
  vehicle_strain: '城际',
  price_sale: 152_000,
  reference_cost: 139_500,
};

/** What can be sold, and what stands in the yards. */
export function seedVehicles({ tables, stations }: Company): void {
  tables.vehicle_models = models.map(
    ([vehicle_vno, vehicle_name, price_sale, min_sale_price, reference_cost], index) => {
      const short_name_vno = vehicle_vno.split('-')[1];
      return {
        self_id: 11 + index,
        vno_id: 11 + index,
        vehicle_vno,
        short_name_vno,
        short_name: short_name_vno,
        vehicle_name,
        vehicle_kind: vehicle_name.split(' ')[2],
        vehicle_strain: strains.find((strain) => vehicle_name.startsWith(strain)),
        product_model: `CP${vehicle_vno.replace('-', '')}`,
        price_sale,
        min_sale_price,
        reference_cost,
        horsepower: vehicle_name.split(' ')[1],
        remark: index === 3 ? null : '国六，液力缓速器，前双后八',
        detail_config: `${vehicle_name}，${vehicle_name.split(' ')[1]}马力，12挡自动变速箱，双油箱，真空胎`,
      };
    },
  );
  tables.vehicles = Array.from({ length: 46 }, (_, index) => {
    const model = pick(tables.vehicle_models, index);
    const station = pick(stations, index);
    return {
      vehicle_id: 5001 + index,
      vehicle_vin: `LTESTYH4250${String(100_000 + index * 37).padStart(6, '0')}`,
      vno_id: model['vno_id'],
      vehicle_vno: model['vehicle_vno'],
      vehicle_name: model['vehicle_name'],
      vehicle_strain: model['vehicle_strain'],
      vehicle_sales_code: model['product_model'],
      vehicle_color: pick(['中国红', '宝石蓝', '白色'], Math.floor(index / 5)),
      station_id: station.stationId,
      station_name: station.stationName,
      warehouse_id: 2 + (index % 3),
      warehouse_name: pick(['一号库', '二号库', '露天停车场'], index),
      in_stock_time: onDay(-(index * 3) % 120),
      vehicle_cost: Number(model['reference_cost']) + (index % 4) * 500,
    };
  });
}

/** One with the time of its upload, one that is kept under its contract's number. */
const files = ['20261218093015123_营业执照.png', '购车意向书.txt'];

/** The one that waits for its approver is overdue. */
const plannedTime = (index: number) => onDay(index === 2 ? -5 : 12 - index * 4);

/** A contract of every status, besides those by which customers have bought. */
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
    const owner = index === 8 ? manager : seller;
    const contract_no = `HT${19_000 + index}`;
    const groups = index === 2 || index === 9 ? 2 : 1;
    for (let group = 0; group < groups; group++) seedGroup(company, contract_no, customer, index, group);
    tables.vehicle_sale_contracts.push({
      ...headerOf(customer),
      contract_no,
      document_no: contract_no,
      contract_code: index % 3 === 1 ? null : `XS-2026-${120 + index}`,
      status,
      contract_status: 1,
      seller_id: owner.extend.userId,
      seller: owner.extend.userName,
      user_id: owner.extend.userId,
      user_name: owner.extend.userName,
      station_id: '1',
      buy_type: index % 2 ? 10 : 5,
      sale_mode: 30,
      pay_mode: 10,
      delivery_locus: '本地提车',
      sign_time: onDay(-index - 2),
      plan_finish_time: plannedTime(index),
      appointed_time: onDay(8 - index * 4),
      create_time: onDay(-index - 2),
      modify_time: onDay(-index - 1),
      approve_time: status >= statuses.agreed ? onDay(-index - 1) : null,
      arrived_money: status === statuses.submitted ? 0 : [0, 100_000, 386_000][index % 3],
      file_urls: status === statuses.submitted ? files.join(';') : null,
    });
    if (status === statuses.submitted) {
      keepFile(company, files[0]);
      keepFile(company, contract_no + files[1]);
    }
    addUp(company, contract_no);
    if (status === statuses.submitted) {
      tables.vehicle_sale_contracts.at(-1)!['status'] = statuses.draft;
      submit(company, contractKind, contract_no, owner.extend.userId);
    }
  });
}

/** A loan for the first vehicles of some contracts, at every status that it can stand at. */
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
      (row) => row['group_id'] === `gc${index}-0`,
    )!;
    const document_no = `XD${29_000 + index}`;
    const total = Number(group['vehicle_price_total']);
    const loan = Math.round(total / 2000) * 1000;
    const lentCharge = 3000;
    tables.vehicle_loan_budgets.push({
      document_no,
      sale_loan_budget_id: `lb${index}`,
      sale_contract_no: contract['contract_no'],
      group_id: group['group_id'],
      vno_id: group['vno_id'],
      customer_id: contract['customer_id'],
      loan_mode: 10,
      loan_type: 10,
      loan_object_id: contract['customer_id'],
      loan_object_no: contract['customer_no'],
      loan_object_name: contract['customer_name'],
      affiliated_company_id: contract['customer_id'],
      affiliated_company_no: contract['customer_no'],
      affiliated_company_name: contract['customer_name'],
      vehicle_price_total: total,
      loan_amount: loan,
      agent_amount: 0,
      rate_type: 30,
      interest_rate: 6,
      period_number: 24,
      month_pay: Math.round(((loan + lentCharge) * 1.12 * 100) / 24) / 100,
      interest: (loan + lentCharge) * 0.12,
      status: status === statuses.submitted ? statuses.draft : status,
      detail_status: 10,
      modify_time: contract['modify_time'],
    });
    tables.vehicle_loan_budget_charges.push(
      ...loanCharges.slice(0, 3).map(({ default_money, default_cost, ...charge }, place) => ({
        ...charge,
        self_id: `lc${index}-${place}`,
        group_id: group['group_id'],
        document_no,
        income: default_money,
        expenditure: default_cost,
        loan_amount: place ? 0 : lentCharge,
        payment_date: onDay(20),
        // One that has been agreed on later, and one that was given up.
        status: index === 2 ? 10 * (place + 1) : 10,
        is_reimbursed: status === 50 && place === 1,
        ...(charge.money_type === 20 && {
          object_id: contract['customer_id'],
          object_no: contract['customer_no'],
          object_name: contract['customer_name'],
        }),
      })),
    );
    if (status === statuses.submitted)
      submit(company, loanBudgetKind, document_no, String(contract['seller_id']));
  }
}

function headerOf(customer: Row): Row {
  return {
    customer_id: customer['object_id'],
    customer_no: customer['object_no'],
    customer_name: customer['object_name'],
    linkman: customer['object_name'],
    customer_mobile: customer['mobile'] ?? '13900000000',
    customer_certificate_type: customer['certificate_type'],
    customer_certificate_no: customer['certificate_no'],
    customer_province: customer['province'],
    customer_city: customer['city'],
    customer_area: customer['area'],
    customer_address: customer['address'],
    customer_kind: customer['customer_kind'],
    customer_profession: customer['profession'],
    customer_source: '来店',
    object_property: customer['object_property'],
    visitor_id: customer['object_id'],
    visitor_name: customer['object_name'],
  };
}

function seedGroup(company: Company, contract_no: string, customer: Row, index: number, group: number): void {
  const { tables } = company;
  const isFormer = index === 2 && !!group;
  const model = isFormer ? formerModel : pick(tables.vehicle_models, index + group * 2);
  const group_id = `gc${index}-${group}`;
  const quantity = group ? 5 : 1 + (index % 3);
  const price = Number(model['price_sale'] ?? 355_000);
  const shared = { contract_no, group_id };
  tables.vehicle_sale_contract_detail_groups.push({
    ...shared,
    group_no: `${index}${group}`,
    vno_id: model['vno_id'],
    vehicle_vno: model['vehicle_vno'],
    short_name_vno: model['short_name_vno'],
    vehicle_name: model['vehicle_name'],
    vehicle_strain: model['vehicle_strain'],
    vehicle_color: pick(['中国红', '宝石蓝', '白色'], index),
    vehicle_quantity: quantity,
    vehicle_price: price,
    vehicle_cost_ref: model['reference_cost'],
    discount_amount: index % 4 === 1 ? 2000 : 0,
    vehicle_profit: 0,
    vehicle_owner_id: customer['object_id'],
    vehicle_owner_name: customer['object_name'],
    belong_to_supplier_id: customer['object_id'],
    belong_to_supplier_no: customer['object_no'],
    belong_to_supplier_name: customer['object_name'],
    is_contain_insurance_cost: false,
  });
  const stock = tables.vehicles.filter((vehicle) => vehicle['vno_id'] === model['vno_id']);
  for (let vehicle = 0; vehicle < quantity; vehicle++) {
    // Each contract takes vehicles of its own; some are still to be found.
    const matched = (index % 3 === 0 || index === 2) && !vehicle ? stock[Math.floor(index / 3)] : undefined;
    tables.vehicle_sale_contract_detail.push({
      ...shared,
      contract_detail_id: `${group_id}-${vehicle}`,
      vno_id: model['vno_id'],
      vehicle_vno: model['vehicle_vno'],
      vehicle_color: pick(['中国红', '宝石蓝', '白色'], index),
      vehicle_vin: matched?.['vehicle_vin'] ?? '',
      vehicle_id: matched?.['vehicle_id'] ?? '',
      order_no: `DD${index}${group}${vehicle}`,
      deliver_address: '二级展场',
      plan_deliver_time: plannedTime(index),
      real_deliver_time: null,
    });
  }
  if (isFormer || (index === 4 && !group)) return;
  tables.vehicle_sale_contract_insurance_groups.push({
    ...shared,
    insurance_group_id: `${group_id}-i`,
    item_id: 200,
    charge_id: 200,
    charge_name: '交强险',
    category_name: '交强险',
    category_income: 4480,
    income: 4480,
    category_cost: 4480,
    is_free: false,
  });
  tables.vehicle_sale_contract_item_groups.push({
    ...shared,
    item_group_id: `${group_id}-c`,
    item_id: 101,
    charge_id: 101,
    charge_name: '驻车空调',
    item_name: '驻车空调',
    income: 4200,
    item_cost: 3350.5,
  });
  tables.vehicle_sale_contract_charge_groups.push({
    ...shared,
    charge_group_id: `${group_id}-o`,
    charge_id: 300,
    charge_name: '上牌代办费',
    income: 800,
    charge_pf: 350,
    is_reimbursed: index % 4 === 2,
  });
}

/** The totals that a phone works out before it saves. */
function addUp({ tables }: Company, contract_no: string): void {
  const contract = tables.vehicle_sale_contracts.find((row) => row['contract_no'] === contract_no)!;
  let total = 0;
  for (const group of tables.vehicle_sale_contract_detail_groups) {
    if (group['contract_no'] !== contract_no) continue;
    const extras = [
      ...tables.vehicle_sale_contract_insurance_groups,
      ...tables.vehicle_sale_contract_item_groups,
      ...tables.vehicle_sale_contract_charge_groups,
    ].filter((row) => row['group_id'] === group['group_id']);
    const each = extras.reduce((sum, row) => sum + Number(row['income']), Number(group['vehicle_price']));
    group['vehicle_price_total'] = each * Number(group['vehicle_quantity']);
    total += (each - Number(group['discount_amount'])) * Number(group['vehicle_quantity']);
  }
  contract['contract_money'] = contract['vehicle_amt'] = total;
}
