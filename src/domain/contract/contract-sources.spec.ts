/*
 * Tests how a contract takes over values from a chosen customer, from a quotation and from a route
 * written as one text.
 */
import { addGroup, emptyContract } from './contract-by-group';
import { withSigner } from './contract-parties';
import { withQuotation } from './quotation';
import { joinRoute, splitRoute } from './routes';

test('choosing another customer removes the values of the one before', () => {
  const contractInfo = { customer_name: '甲', customer_address: '工业园1号', customer_mobile: '13900000000' };
  const contract = addGroup({ ...emptyContract, contractInfo }, { vehicle_owner_name: '丙' });
  const signed = withSigner(contract, { objectName: '乙', objectId: 'c2', mobile: '13911111111' });
  expect(signed.contractInfo).toMatchObject({
    customer_id: 'c2',
    customer_name: '乙',
    customer_mobile: '13911111111',
    customer_address: '',
    linkman: '乙',
  });
  // The supplier takes the new customer's name, but an owner who was already named on the group
  // stays.
  expect(signed.vehicleGroupList[0]).toMatchObject({
    vehicle_owner_name: '丙',
    belong_to_supplier_name: '乙',
  });
});

test('a contract that takes over a quotation keeps its own number and status', () => {
  const contractInfo = { contract_no: 'NewId', status: 10 };
  const contract = addGroup({ ...emptyContract, contractInfo }, { group_id: 'g', contract_no: 'NewId' });
  const quotationInfo = {
    quotationId: 'q1',
    documentNo: 'BJ1',
    status: 50,
    customerName: '甲',
    vehicleQuantity: 2,
  };
  const sold = withQuotation(contract, {
    quotationInfo,
    chargeListGroup: { item: [{ itemName: '尾板', income: 8600, groupId: 'q' }] },
  });
  // `toEqual` also fails on extra columns, so the quotation's own number BJ1 and status 50 can't
  // slip in unnoticed.
  expect(sold.contractInfo).toEqual({
    ...contractInfo,
    quotation_id: 'q1',
    customer_name: '甲',
    vehicle_quantity: 2,
  });
  expect(sold.vehicleGroupList[0].vehicle_quantity).toBe(2);
  // The charge arrives under group `q` and has to be moved to `g`, the group of the contract it
  // now belongs to.
  expect(sold.chargeListGroup[0].item).toMatchObject([
    { item_name: '尾板', income: 8600, group_id: 'g', contract_no: 'NewId', opCode: 'CREATE' },
  ]);
});

// Two places leave the middle one empty, and joining skips it. A single place gives three empty
// texts, which join to an empty route.
test.each([
  ['铜山区-新沂市', ['铜山区', '', '新沂市'], '铜山区-新沂市'],
  ['甲-乙-丙', ['甲', '乙', '丙'], '甲-乙-丙'],
  ['甲', ['', '', ''], ''],
])('the route %s', (route, places, text) => {
  expect(splitRoute(route)).toEqual(places);
  expect(joinRoute(places)).toBe(text);
});
