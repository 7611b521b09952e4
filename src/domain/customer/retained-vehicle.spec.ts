/*
 * Checks the year of purchase worked out from an age, and the values with which a stored vehicle
 * enters the form.
 */
import { purchaseYear, vehicleToEdit } from './retained-vehicle';

test.each([
  ['1', 2026],
  [4, 2023],
  [0, 2026],
])('a vehicle of %s years was bought in %i', (age, year) => {
  // Age 4 gives 2026 - 4 + 1 = 2023; age 0 would give 2027 and is capped.
  expect(purchaseYear(age, 2026)).toBe(year);
});

test('a vehicle is edited at its present age', () => {
  const stored = { vehicle_age: '2', real_age: '5', is_our_purchase: 'true', is_zel_vehicle: false };
  expect(vehicleToEdit(stored)).toMatchObject({
    vehicle_age: '5',
    is_our_purchase: true,
    is_zel_vehicle: 'false',
  });
  expect(vehicleToEdit({ vehicle_age: 2 })).toMatchObject({ vehicle_age: 2, is_our_purchase: undefined });
});
