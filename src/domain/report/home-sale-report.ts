import { cutTo } from '../number/amounts';

/** The company's figures of the current month and year; what is missing counts as 0. */
export type HomeSaleReport = Partial<
  Record<
    | 'purpose_quantity'
    | 'order_quantity'
    | 'delivery_quantity'
    | 'defeat_quantity'
    | 'month_potential_customer_quantity'
    | `${'month' | 'year'}_${'completion_rate' | 'sale_quantity' | 'target_quantity'}`,
    number
  >
>;

/**
 * A share as a percentage with one decimal at most. It is cut, not rounded, so that 99.96% doesn't look like a reached
 * target.
 */
export function completionPercent(rate: number): number {
  return cutTo(1, 100 * rate);
}
