/*
 * Turns the description of a sale into linked rows. The contract is stored first with an amount of
 * 0. Adding a vehicle group then writes charges, the group and one detail row per vehicle, and
 * raises the contract's amount. Only after that can the paid sum and the loan be worked out,
 * because both depend on the amounts. The rows are joined by contract_no and group_id, and
 * contract and group stay the same objects in the tables while they are filled in.
 */
import { statuses } from '../dealership/approval-store';
import type { Company } from '../dealership/company';
import type { Row } from '../dealership/tables';
import { loanCharges } from './contract-lists';
import { addVehicle } from './stock';
import { onDay, pick } from './turns';

const colours = ['中国红', '宝石蓝', '白色'];

/** Charges for one vehicle that a seeded contract may contain. */
const extras = {
  insurance: {
    table: 'vehicle_sale_contract_insurance_groups',
    row: {
      item_id: 200,
      charge_id: 200,
      charge_name: '交强险',
      category_name: '交强险',
      category_income: 4480,
      income: 4480,
      category_cost: 4480,
      is_free: false,
    },
    key: 'insurance_group_id',
  },
  conversion: {
    table: 'vehicle_sale_contract_item_groups',
    row: {
      item_id: 101,
      charge_id: 101,
      charge_name: '驻车空调',
      item_name: '驻车空调',
      income: 4200,
      item_cost: 3350.5,
    },
    key: 'item_group_id',
  },
  charge: {
    table: 'vehicle_sale_contract_charge_groups',
    row: { charge_id: 300, charge_name: '上牌代办费', income: 800, charge_pf: 350, is_reimbursed: false },
    key: 'charge_group_id',
  },
} as const;

/**
 * Derived from the object above, so a new kind of charge needs only an entry there. It then also
 * becomes part of each sale that doesn't list its extras.
 */
type Extra = keyof typeof extras;

/**
 * What one group of equal vehicles needs. Price, charges and colour are the same for all of them;
 * only delivery can differ within the group.
 */
interface VehicleGroup {
  /** Missing where the customer hasn't chosen a model yet. */
  model?: Row;
  /**
   * Defaults to 1. All amounts are calculated from this number, not from a vehicle_quantity given
   * in group.
   */
  quantity?: number;
  /** Days from today, like all days of the seed. Vehicles with a day in the future aren't delivered yet. */
  deliveredOn?: number;
  /** How many of the vehicles are delivered later than the others. */
  pending?: number;
  /** Vehicles in stock that are already matched to this contract. */
  promised?: readonly Row[];
  /**
   * Without a list, all three charges are added; an empty list means none.
   */
  extras?: readonly Extra[];
  /** Columns of the vehicle group that differ from the usual ones. */
  group?: Row;
}

/**
 * A sale made this way has exactly one vehicle group. More can be added to the returned contract
 * with addVehicleGroup.
 */
interface Sale extends VehicleGroup {
  customer: Row;
  /** A row of the table `users`. */
  seller?: Row;
  /**
   * Days from today, so negative for the past.
   */
  signedOn: number;
  /** The paid share of the contract's amount; 1 is all of it. */
  paid?: number;
  /**
   * Columns that replace the calculated ones. A contract_no given here is also used for all linked
   * rows.
   */
  contract?: Row;
}

/**
 * Writes a sale into all tables: contract, vehicles and their place in stock, charges and loan. Returns the contract.
 */
export function addSale(
  company: Company,
  { customer, seller, signedOn, paid = 1, contract: changes, ...vehicles }: Sale,
): Row {
  const { tables, departments } = company;
  const index = tables.vehicle_sale_contracts.length;
  // The number comes from the count of contracts so far: the sixth becomes HT10005. It is settled
  // before the row is built, since document_no repeats it.
  const contract_no = String(changes?.['contract_no'] ?? `HT${10_000 + index}`);
  // A seller without a known department leaves the department columns empty, and the contract
  // falls to the company's first station.
  const department = departments.find(({ unit_id }) => unit_id === seller?.['department']);
  const { deliveredOn } = vehicles;
  // The status is 2 only if a delivery day is given and no vehicle is pending. The given changes
  // are spread last and so win over everything above them.
  const contract: Row = {
    ...partiesOf(customer),
    contract_no,
    document_no: contract_no,
    status: statuses.agreed,
    contract_status: deliveredOn === undefined || vehicles.pending ? 1 : 2,
    seller_id: seller?.['user_id'],
    seller: seller?.['user_name'],
    user_id: seller?.['user_id'],
    user_name: seller?.['user_name'],
    station_id: department?.default_station ?? company.stations[0].stationId,
    department_id: department?.unit_id,
    department_name: department?.unit_name,
    buy_type: pick([5, 10, 20], index),
    sale_mode: pick([30, 30, 10, 30, 20], index),
    pay_mode: 10,
    delivery_locus: pick(['本地提车', '厂家提车', '送车上门', '本地提车'], index),
    sign_time: onDay(signedOn),
    create_time: onDay(signedOn),
    modify_time: onDay(signedOn + 1),
    approve_time: onDay(signedOn + 1),
    plan_finish_time: onDay((deliveredOn ?? 10) + 3),
    contract_money: 0,
    ...changes,
  };
  // The next call adds to contract_money on this same object, so the stored row gets its amount
  // without being looked up again.
  tables.vehicle_sale_contracts.push(contract);
  const group = addVehicleGroup(company, contract, vehicles);
  // Has to wait for the group, as the amount was 0 until then. An arrived_money among the changes
  // is kept, even if it is 0. Groups added later don't raise it.
  contract['arrived_money'] ??= Number(contract['contract_money']) * paid;
  // A loan needs a delivery day and a buy_type other than 5. Its number uses the same index as the
  // contract, so by default XD10005 goes with HT10005.
  if (deliveredOn !== undefined && contract['buy_type'] !== 5)
    addLoan(company, contract, group, { document_no: `XD${10_000 + index}`, status: statuses.agreed });
  return contract;
}

/** Adds vehicles of one model to a contract, and their price to its amounts. */
export function addVehicleGroup(
  company: Company,
  contract: Row,
  { model, quantity = 1, deliveredOn, pending = 0, promised = [], ...more }: VehicleGroup,
): Row {
  const { tables } = company;
  const { contract_no, customer_id, customer_no, customer_name } = contract;
  // The table's length keeps the groups of one contract apart, for example gHT10005-7.
  const group_id = `g${contract_no}-${tables.vehicle_sale_contract_detail_groups.length}`;
  const shared = { contract_no, group_id };
  const own = more.extras ?? (Object.keys(extras) as Extra[]);
  for (const name of own) {
    const { table, row, key } = extras[name];
    // One row per group and charge, whatever the quantity. Conversion and charge both get the
    // ending 'c', which doesn't clash because they go into different tables with different key
    // columns.
    tables[table].push({ ...shared, [key]: `${group_id}-${name[0]}`, ...row });
  }
  const price = Number(model?.['price_sale'] ?? 355_000);
  // The price of one vehicle with its charges. Without a model and with all extras this is 355000
  // + 4480 + 4200 + 800 = 364480, so two vehicles make a vehicle_price_total of 728960.
  const each = own.reduce((total, name) => total + extras[name].row.income, price);
  const { vno_id, vehicle_vno, short_name_vno, vehicle_name, vehicle_strain } = model ?? {};
  const group: Row = {
    ...shared,
    vno_id,
    vehicle_vno,
    short_name_vno,
    vehicle_name,
    vehicle_strain,
    vehicle_color: pick(colours, tables.vehicle_sale_contract_detail_groups.length),
    vehicle_quantity: quantity,
    vehicle_price: price,
    vehicle_price_total: each * quantity,
    vehicle_cost_ref: model?.['reference_cost'],
    discount_amount: 0,
    vehicle_profit: 0,
    vehicle_owner_id: customer_id,
    vehicle_owner_name: customer_name,
    belong_to_supplier_id: customer_id,
    belong_to_supplier_no: customer_no,
    belong_to_supplier_name: customer_name,
    is_contain_insurance_cost: false,
    ...more.group,
  };
  tables.vehicle_sale_contract_detail_groups.push(group);
  // Adds to the amount, so that several groups sum up. The discount counts per vehicle and is read
  // from the finished group, where the caller may have set it: with 5000 off, two vehicles at
  // 364480 add 718960. The group's own vehicle_price_total stays without the discount.
  contract['contract_money'] =
    Number(contract['contract_money']) + (each - Number(group['discount_amount'])) * quantity;
  contract['vehicle_amt'] = contract['contract_money'];

  for (let place = 0; place < quantity; place++) {
    // The pending vehicles are the last ones: with a quantity of 3 and 1 pending, places 0 and 1
    // are delivered and place 2 isn't. Promised vehicles are looked up by the same place, so place
    // 2 takes promised[2].
    const isDelivered = deliveredOn !== undefined && place < quantity - pending;
    const vehicle = isDelivered
      ? addSoldVehicle(company, contract, group, model, deliveredOn)
      : promised[place];
    // Every ordered vehicle gets a row, even if no actual vehicle is matched to it yet. In that
    // case VIN and id are empty strings, not null.
    tables.vehicle_sale_contract_detail.push({
      ...shared,
      contract_detail_id: `${group_id}-${place}`,
      vno_id,
      vehicle_vno,
      vehicle_color: group['vehicle_color'],
      vehicle_vin: vehicle?.['vehicle_vin'] ?? '',
      vehicle_id: vehicle?.['vehicle_id'] ?? '',
      order_no: `DD${contract_no}${place}`,
      deliver_address: '二级展场',
      plan_deliver_time: contract['plan_finish_time'],
      real_deliver_time: isDelivered ? onDay(deliveredOn) : null,
    });
  }
  return group;
}

function addSoldVehicle(
  company: Company,
  contract: Row,
  group: Row,
  model: Row | undefined,
  deliveredOn: number,
) {
  // The count of vehicles, padded to eight digits, brings the VIN to the usual 17 characters. The
  // days are tied to the delivery: invoice 41 days before, arrival in stock 30 days before,
  // certificate one day before and payment due 60 days after.
  return addVehicle(company, model, {
    entity_status: 40,
    vehicle_vin: `LSOLDYH42${String(company.tables.vehicles.length).padStart(8, '0')}`,
    vehicle_color: group['vehicle_color'],
    station_id: contract['station_id'],
    in_stock_time: onDay(deliveredOn - 30),
    invoice_time: onDay(deliveredOn - 41),
    future_pay_date: onDay(deliveredOn + 60),
    certificate_time: onDay(deliveredOn - 1),
    write_off_flag: 1,
  });
}

/** Adds the loan for a vehicle group, with three charges. */
export function addLoan(
  { tables }: Company,
  contract: Row,
  group: Row,
  {
    document_no,
    status,
    charge = () => ({}),
  }: { document_no: string; status: number; charge?: (place: number) => Row },
): void {
  const { contract_no, customer_id, customer_no, customer_name, modify_time } = contract;
  const total = Number(group['vehicle_price_total']);
  // Half of the total, rounded to thousands: 364480 / 2000 is 182.24, which gives a loan of
  // 182000.
  const loan = Math.round(total / 2000) * 1000;
  const lentCharge = 3000;
  // The lent charge of 3000 is not part of loan_amount but counts for interest and instalments.
  // For a loan of 182000, the interest is 185000 * 0.12 = 22200 and month_pay is 207200 / 24 =
  // 8633.33. The factors 0.12 and 1.12 match a rate of 6 over two years, so they must change
  // together with interest_rate and period_number.
  tables.vehicle_loan_budgets.push({
    document_no,
    sale_loan_budget_id: `lb${document_no}`,
    sale_contract_no: contract_no,
    group_id: group['group_id'],
    vno_id: group['vno_id'],
    customer_id,
    loan_mode: 10,
    loan_type: 10,
    loan_object_id: customer_id,
    loan_object_no: customer_no,
    loan_object_name: customer_name,
    affiliated_company_id: customer_id,
    affiliated_company_no: customer_no,
    affiliated_company_name: customer_name,
    vehicle_price_total: total,
    loan_amount: loan,
    agent_amount: 0,
    rate_type: 30,
    interest_rate: 6,
    period_number: 24,
    month_pay: Math.round(((loan + lentCharge) * 1.12 * 100) / 24) / 100,
    interest: (loan + lentCharge) * 0.12,
    status,
    detail_status: 10,
    modify_time,
  });
  // The defaults of the charge list become the actual income and expenditure. Only the first
  // charge is lent, with the 3000 that the budget above already includes. Charges with money_type
  // 20 name the customer as their object. The caller's columns come last and can override each of
  // these for a single place.
  tables.vehicle_loan_budget_charges.push(
    ...loanCharges.slice(0, 3).map(({ default_money, default_cost, ...row }, place) => ({
      ...row,
      self_id: `lc${document_no}-${place}`,
      group_id: group['group_id'],
      document_no,
      income: default_money,
      expenditure: default_cost,
      loan_amount: place ? 0 : lentCharge,
      payment_date: onDay(20),
      status: 10,
      is_reimbursed: false,
      ...(row.money_type === 20 && {
        object_id: customer_id,
        object_no: customer_no,
        object_name: customer_name,
      }),
      ...charge(place),
    })),
  );
}

/** The columns in which a contract keeps its customer. */
function partiesOf(customer: Row): Row {
  // The contract gets its own copy of these values, so later changes to the customer don't reach
  // it, and the customer has to be complete before the sale is added. The same person also fills
  // the roles of contact and visitor.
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
    introducer_id: customer['introducer_id'],
    introducer: customer['introducer_name'],
    visitor_id: customer['object_id'],
    visitor_name: customer['object_name'],
  };
}
