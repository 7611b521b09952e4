import type { Company } from './company';
import { Refusal } from './endpoint';
import type { Row } from './tables';

export function findCustomer({ tables }: Company, id: unknown): Row {
  const customer = tables.interested_customers.find((row) => row['object_id'] === id);
  if (!customer) throw new Refusal('客户不存在，请刷新后重试');
  return customer;
}
