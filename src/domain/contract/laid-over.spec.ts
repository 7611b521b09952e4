/*
 * Lays one person's edits over what a colleague has stored meanwhile, starting from the same
 * contract. The helpers build three states of group 'g': before, own and stored. One merge then
 * yields a result whose header, groups and vehicles are checked in turn.
 */
import { addGroup, emptyContract, withGroup, type ContractFormValues } from './contract-by-group';
import type { ContractRow } from './contract-row';
import { layContractOver } from './laid-over';

const added = (id: string): ContractRow => ({ contract_detail_id: id, opCode: 'CREATE' });

function contractOf(info: ContractRow, group: ContractRow, ...details: ContractRow[]): ContractFormValues {
  const contract = addGroup({ ...emptyContract, contractInfo: info }, { group_id: 'g', ...group });
  return withGroup(contract, 0, { details });
}

test('two people change a contract, and both changes stand', () => {
  const [first, second] = [{ contract_detail_id: 1 }, { contract_detail_id: 2 }];
  const before = contractOf({ linkman: '甲', modify_time: 1 }, { vehicle_quantity: 2 }, first, second);
  // Form fields hold strings, so the quantity is '3' here and 3 in the stored group.
  const own = contractOf(
    { linkman: '乙', modify_time: 1 },
    { vehicle_quantity: '3', vehicle_price: '5' },
    { ...first, opCode: 'DELETE' },
    { ...second, order_no: 'DD' },
    added('own'),
    added('more'),
  );
  // The colleague found a vehicle for the row that got an order number here; different columns, so
  // both stay.
  const his = { ...second, vehicle_vin: 'LZ' };
  const stored = contractOf(
    { linkman: '甲', deposit: 9, modify_time: 2 },
    { vehicle_quantity: 3, vehicle_color: '红' },
    first,
    his,
    { contract_detail_id: 3 },
  );
  const both = layContractOver(stored, before, addGroup(own, { group_id: 'new', opCode: 'CREATE' }));
  expect(both.contractInfo).toEqual({ linkman: '乙', deposit: 9, modify_time: 2 });
  // Neither 3 is right: of five merged rows one is deleted, which leaves 4 live vehicles.
  expect(both.vehicleGroupList).toEqual([
    { group_id: 'g', vehicle_quantity: 4, vehicle_price: '5', vehicle_color: '红' },
    { group_id: 'new', opCode: 'CREATE' },
  ]);
  expect(both.vehicleDetailList).toEqual([
    [
      { ...first, opCode: 'DELETE' },
      { ...his, order_no: 'DD' },
      { contract_detail_id: 3 },
      added('own'),
      added('more'),
    ],
    [],
  ]);
});
