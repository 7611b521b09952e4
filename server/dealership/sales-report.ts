import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { sum } from './amounts';
import type { Company } from './company';
import type { Endpoint } from './endpoint';
import type { Row } from './tables';
import { now } from './times';

/** Whether a lead ended with a result in a period. Only a lost one keeps the day of its end. */
export function isClosedWithin(period: string, result: 10 | 20): (lead: Row) => boolean {
  const day = result === 20 ? 'finish_date' : 'visit_time';
  return (lead) => Number(lead['visit_result']) === result && String(lead[day] ?? '').startsWith(period);
}

/** What the company did in a period, given by how its dates begin: "2026" or "2026-12". */
export function countSales({ tables }: Pick<Company, 'tables'>, period: string) {
  const within = (column: string) => (row: Row) => String(row[column] ?? '').startsWith(period);
  const contracts = tables.vehicle_sale_contracts.filter(
    (contract) => Number(contract['status']) >= 20 && Number(contract['status']) <= 60,
  );
  const belongsTo = (some: readonly Row[]) => {
    const numbers = new Set(some.map((contract) => contract['contract_no']));
    return (row: Row) => numbers.has(row['contract_no']);
  };
  const ordered = tables.vehicle_sale_contract_detail_groups.filter(
    belongsTo(contracts.filter(within('sign_time'))),
  );
  const sold = tables.vehicle_sale_contract_detail
    .filter(belongsTo(contracts))
    .filter(within('real_deliver_time')).length;
  const months = period.replace('-', '');
  const target = sum(
    tables.sale_targets.filter((row) => String(row['month']).startsWith(months)),
    'quantity',
  );
  return {
    purpose: sum(tables.presell_visitors.filter(within('create_time')), 'purpose_quantity'),
    won: sum(tables.presell_visitors.filter(isClosedWithin(period, 10)), 'purpose_quantity'),
    defeated: sum(tables.presell_visitors.filter(isClosedWithin(period, 20)), 'purpose_quantity'),
    customers: tables.interested_customers.filter(within('create_time')).length,
    ordered: sum(ordered, 'vehicle_quantity'),
    sold,
    target,
    completion: target && sold / target,
  };
}

export const salesReportEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Office.Report.Home.SaleReport,
    answer: ({ company }) => {
      const month = countSales(company, now().slice(0, 7));
      const year = countSales(company, now().slice(0, 4));
      return {
        purpose_quantity: month.purpose,
        defeat_quantity: month.defeated,
        month_potential_customer_quantity: month.customers,
        order_quantity: month.ordered,
        delivery_quantity: month.sold,
        month_sale_quantity: month.sold,
        month_target_quantity: month.target,
        month_completion_rate: month.completion,
        year_sale_quantity: year.sold,
        year_target_quantity: year.target,
        year_completion_rate: year.completion,
      };
    },
  },
];
