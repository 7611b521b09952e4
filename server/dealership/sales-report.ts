/*
 * Answers one request with the company's sales figures of the current month and year, each the sum
 * of `quantity` over the records that `selectSales` finds for a kind and a period.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { sum } from './amounts';
import type { Endpoint } from './endpoint';
import { daysOf, selectSales, type SalesKind } from './sales-records';
import { now } from './times';

export const salesReportEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Office.Report.Home.SaleReport,
    answer: ({ company }) => {
      const count = (kind: SalesKind, period: string) =>
        sum(selectSales(company, kind, daysOf(period)), 'quantity');
      // Both periods are cut from the current time, such as "2024-12" and "2024".
      const [month, year] = [now().slice(0, 7), now().slice(0, 4)];
      const [sold, target] = [count('deliveries', month), count('targets', month)];
      const [soldInYear, targetOfYear] = [count('deliveries', year), count('targets', year)];
      // A rate is a fraction: 3 deliveries for a target of 4 give 0.75. A target of 0 gives 0
      // instead of a division by zero.
      return {
        purpose_quantity: count('leads', month),
        defeat_quantity: count('lost', month),
        month_potential_customer_quantity: count('customers', month),
        order_quantity: count('orders', month),
        delivery_quantity: sold,
        month_sale_quantity: sold,
        month_target_quantity: target,
        month_completion_rate: target && sold / target,
        year_sale_quantity: soldInYear,
        year_target_quantity: targetOfYear,
        year_completion_rate: targetOfYear && soldInYear / targetOfYear,
      };
    },
  },
];
