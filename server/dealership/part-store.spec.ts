/*
 * Takes parts out of a seeded stock entry and checks that its quantity, its movements and the list
 * of recent outflows stay in step.
 */
import { expect, test } from 'vitest';
import { seedCompanies } from '../seed/companies';
import { outflowsBetween, partEntries, takeOut } from './part-store';
import { now } from './times';

test('the stock of a part is the sum of its movements, and nobody can take more', () => {
  const [company] = seedCompanies(['http://north', 'http://south']);
  // More than 2 pieces are needed so that some remain. From 5, taking 2 leaves 3, and taking 5
  // again must be refused.
  const entry = partEntries(company).find((part) => Number(part['quantity']) > 2)!;
  const [id, before] = [entry['stock_id'], Number(entry['quantity'])];
  const today = now().slice(0, 10);
  takeOut(company, String(id), 2);
  expect(entry['quantity']).toBe(before - 2);
  expect(outflowsBetween(company, today, today)).toContain(id);
  expect(() => takeOut(company, String(id), before)).toThrow('库存不足');
  // Runs after the refusal on purpose: a refused withdrawal that still left a movement behind
  // would spoil this sum.
  const moved = company.tables.part_movements
    .filter((movement) => movement['stock_id'] === id)
    .reduce((total, { out_type, quantity }) => total + (out_type ? 1 : -1) * Number(quantity), 0);
  expect(moved).toBe(before - 2);
});
