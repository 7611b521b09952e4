/*
 * Writes 160 sales, starting 12 days ago and going back about five years. Four sales in a row
 * share one buyer, who is created at the first of them and carried over to the next rounds. Each
 * sale gets a won lead, whose number goes into the contract, and every third round adds a lost
 * one. Users, vehicle models and counterparties must be seeded before, and sales targets follow at
 * the end.
 */
import type { Company } from '../dealership/company';
import { toCounterparty } from '../dealership/counterparties';
import type { Row } from '../dealership/tables';
import { crmBaseData } from './code-lists';
import { addSale } from './sale';
import { addCustomer } from './sales';
import { formerModel } from './stock';
import { onDay, pick } from './turns';

const years = 5;
const count = 160;

/** What the company has sold in the last five years, to customers of colleagues who have no login. */
export function seedPastSales(company: Company): void {
  const { tables } = company;
  // The users of the staff must come first in the table, because the slice skips as many rows as
  // there are staff members. The role is found by a text search for '35'.
  const sellers = tables.users
    .slice(company.staff.length)
    .filter((user) => String(user['role_type']).includes('35') && user['department'])
    .slice(0, 6);
  let buyer: Row | undefined;
  for (let index = 0; index < count; index++) {
    // Index 0 gives -12, index 1 gives -23 and index 159 gives -1825, so later rounds lie further
    // in the past.
    const signedOn = -12 - Math.floor((index * years * 365) / count);
    // Two sellers take turns with each buyer: indexes 4 to 7 give positions 1, 2, 1, 2. The buyer
    // belongs to the first of them.
    const seller = pick(sellers, Math.floor(index / 4) + (index % 2));
    // Most customers buy several times, and some new ones were introduced by an earlier customer.
    if (index % 4 === 0) buyer = addBuyer(company, seller, signedOn - 80, buyer);
    const model = index % 20 === 13 ? formerModel : pick(tables.vehicle_models, index);
    const quantity = index % 5 === 0 ? 2 : 1;
    const affiliate = index % 6 === 1 ? pick(tables.related_objects, index) : undefined;
    // The lead is added while the arguments are built, so it exists before the contract that names
    // it. Delivery is 4 to 8 days after signing and, with the newest sale 12 days old, lies in the
    // past for every sale.
    addSale(company, {
      customer: buyer!,
      seller: index === 9 ? { ...seller, department: null } : seller,
      model,
      quantity,
      signedOn,
      deliveredOn: signedOn + 4 + (index % 5),
      paid: index % 15 === 2 ? 0.8 : 1,
      extras: index % 3 === 1 ? ['charge'] : undefined,
      contract: { visitor_no: addLead(company, buyer!, seller, model, quantity, signedOn, 10) },
      group: affiliate && {
        belong_to_supplier_id: affiliate['object_id'],
        belong_to_supplier_no: affiliate['object_no'],
        belong_to_supplier_name: affiliate['object_name'],
      },
    });
    // The lead at index 5 never had a seller.
    if (index % 3 === 2) addLead(company, buyer!, index === 5 ? undefined : seller, model, 1, signedOn, 20);
  }
  // The first of these sellers is left without targets.
  seedTargets(company, sellers.slice(1));
}

function addBuyer(company: Company, seller: Row, day: number, before: Row | undefined): Row {
  const customer = addCustomer(company, seller['user_id']);
  const isIntroduced = before && company.tables.interested_customers.length % 3 === 0;
  // The caller passes a day 80 days before the buyer's newest sale. The buyer's other three sales
  // are at most 35 days older and their leads another 20, so the customer still predates all of
  // them.
  Object.assign(customer, {
    create_time: onDay(day),
    department: seller['department'],
    ...(isIntroduced && {
      introducer_id: before['object_id'],
      introducer_no: before['object_no'],
      introducer_name: before['object_name'],
    }),
  });
  // Comes after the assignment, so that the counterparty is made from the completed customer.
  // Later rounds may then find it among the related objects.
  company.tables.related_objects.push(toCounterparty(customer));
  return customer;
}

/** Adds a lead that was won with a contract or lost, and returns its number. */
function addLead(
  { tables }: Company,
  customer: Row,
  seller: Row | undefined,
  model: Row,
  quantity: number,
  signedOn: number,
  visit_result: 10 | 20,
): string {
  // The table's length serves as a running number, so visitor numbers stay distinct as long as no
  // leads are removed between calls.
  const index = tables.presell_visitors.length;
  const visitor_no = `x${5000 + index}`;
  tables.presell_visitors.push({
    visitor_no,
    visitor_id: customer['object_id'],
    intent_level: pick(['H', 'A', 'B'], index),
    visitor_level: crmBaseData.visitorLevel![0],
    vehicle_vno: model['vehicle_vno'],
    short_name_vno: model['vehicle_name'],
    vehicle_kind: model['vehicle_kind'],
    vehicle_strain: model['vehicle_strain'],
    purpose_quantity: quantity,
    visit_time: onDay(signedOn - 20),
    create_time: onDay(signedOn - 20),
    visit_result,
    finish_date: visit_result === 20 ? onDay(signedOn - 2) : null,
    reason: visit_result === 20 ? pick(crmBaseData.reason!, index) : null,
    seller_id: seller?.['user_id'],
    seller: seller?.['user_name'],
    user_name: seller?.['user_name'],
  });
  return visitor_no;
}

/** Monthly sales targets of each seller, for all years with sales. */
function seedTargets({ tables, staff }: Company, others: readonly Row[]): void {
  const thisYear = new Date().getFullYear();
  const sellers = [...staff.map(({ extend }) => extend.userId), ...others.map((user) => user['user_id'])];
  // Covers the current year and the five before it, since 1825 days can reach into a sixth
  // calendar year. Months are text such as '202503'. Staff members get 4 to 6 vehicles a month
  // this year; all other targets are 1.
  tables.sale_targets = Array.from({ length: years + 1 }, (_, back) => thisYear - back).flatMap((year) =>
    sellers.flatMap((seller_id, index) =>
      Array.from({ length: 12 }, (_, month) => ({
        seller_id,
        month: `${year}${String(month + 1).padStart(2, '0')}`,
        quantity: index < staff.length && year === thisYear ? 4 + ((index + month) % 3) : 1,
      })),
    ),
  );
}
