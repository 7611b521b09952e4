/*
 * Checks how filter values are quoted for a list condition, and how form keys turn into server
 * columns.
 */
import { listText, toServerKeys } from './conditions';

test('list text doubles quotes within a value', () => {
  expect(listText(['H', "O'Brien"])).toBe("('H','O''Brien')");
});

test('places and departments become columns of the server', () => {
  // The place is split at its blank into province and city; `stationAndUnitId` is dropped, and
  // only `unitId` gives the department.
  const condition = { name: '张', location: '江苏省 南京市', unitId: '7', stationAndUnitId: '1 7' };
  expect(toServerKeys(condition)).toEqual({
    name: '张',
    province: '江苏省',
    city: '南京市',
    department: '7',
  });
});
