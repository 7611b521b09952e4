/*
 * Answers three requests about a single customer: his document with the rows that belong to him,
 * his list row alone, and his story as one flat list of entries. Each first gets the customer from
 * `findOpenCustomer` and then works with the row found. Ages and overdue states are worked out at
 * each request, so they change with the date without any row being changed.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company } from './company';
import { customerRows, sortLeads } from './customers';
import type { Call, Endpoint } from './endpoint';
import { readRecord } from './json';
import { leadRows } from './leads';
import { findOpenCustomer } from './maintainers';
import { groupBy, type Row } from './tables';
import { now } from './times';

/** A customer with his leads, follow-ups and vehicles. */
function readDocument(call: Call) {
  const { company } = call;
  const customer = findOpenCustomer(call, call.params.get('objectId'));
  const { tables } = company;
  const objectId = customer['object_id'];
  // The tables name the customer by different columns: `visitor_id`, `object_id` or `customer_id`.
  // The comparison is strict, so an id stored as a number wouldn't match one stored as text.
  const ownedBy = (column: string) => (row: Row) => row[column] === objectId;
  const thisYear = new Date().getFullYear();
  return {
    interested_customers: customerRows(company, [customer]),
    presell_visitors: sortLeads(leadRows(company, tables.presell_visitors.filter(ownedBy('visitor_id')))),
    presell_visitors_back: tables.presell_visitors_back.filter(ownedBy('object_id')),
    customer_retain_vehicle_overview: tables.customer_retain_vehicle_overview
      .filter(ownedBy('customer_id'))
      .map((vehicle) => {
        // A missing or empty year becomes 0 or NaN and gives a null age. Otherwise the year of
        // purchase counts too: bought in 2020 and read in 2023 gives 4.
        const bought = Number(vehicle['vehicle_purchase_year']);
        return { ...vehicle, real_age: bought ? thisYear - bought + 1 : null };
      }),
  };
}

/** All that happened or is due with a customer, in no particular order. */
function tellStory(company: Company, customerId: string): Row[] {
  const { tables } = company;
  const groups = groupBy(tables.vehicle_sale_contract_detail_groups, 'contract_no');
  // One entry for each vehicle group, not for each contract: three groups give three entries with
  // the same signing time, and a contract without groups gives none.
  const contracts = tables.vehicle_sale_contracts
    .filter((contract) => contract['customer_id'] === customerId)
    .flatMap(({ contract_no, sign_time }) =>
      (groups.get(contract_no) ?? []).map(({ vehicle_vno, vehicle_color, vehicle_quantity }) => ({
        type: 1,
        time: sign_time,
        contract_no,
        vehicle_vno,
        vehicle_color,
        vehicle_quantity,
      })),
    );
  // `type` and `time` come after the spread, so they win over columns of the same name in the
  // quotation.
  const quotations = tables.quotations
    .filter((quotation) => quotation['customer_id'] === customerId)
    .map((quotation) => ({ ...quotation, type: 5, time: quotation['create_time'] }));
  const followUps = tables.presell_visitors_back
    .filter((back) => back['object_id'] === customerId)
    .map(({ back_id, check_status, back_content, address, back_purpose, plan_back_time, real_back_time }) => {
      // Compares texts that begin with the year, down to the day. A plan for today isn't overdue,
      // even with a time of day behind it, since the longer text sorts after the bare date.
      const isOverdue = plan_back_time && String(plan_back_time) < now().slice(0, 10);
      // A real time decides first, so a follow-up that was made late is 10 and not 15. Without any
      // date it is 11, and its time stays empty.
      return {
        type: real_back_time ? 10 : isOverdue ? 15 : 11,
        time: real_back_time || plan_back_time,
        back_id,
        check_status,
        back_content,
        address,
        back_purpose,
      };
    });
  return [...contracts, ...quotations, ...followUps];
}

export const customerStoryEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Crm.GetInterestedCustomerDetail,
    answer: readDocument,
  },
  {
    path: ApiEndpoints.Crm.Customer,
    // `customerRows` works on lists, so the one customer is wrapped and his row taken out again.
    answer: (call) => customerRows(call.company, [findOpenCustomer(call, call.params.get('objectId'))])[0],
  },
  {
    path: ApiEndpoints.Crm.CustomerInformation,
    answer: (call) => {
      // Here the id comes inside the JSON text, unlike the two requests above, which have it as a
      // parameter.
      const { customerId } = readRecord(call.params.get('jsonData'));
      return tellStory(call.company, String(findOpenCustomer(call, customerId)['object_id']));
    },
  },
];
