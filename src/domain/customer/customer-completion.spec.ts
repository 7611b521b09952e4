import { customerIdOf, gapsOf } from './customer-completion';

test('a stored customer keeps his values, and missing ones come from the contract that names him', () => {
  const contract = {
    object_id: 'contract',
    customer_id: 'c1',
    customer_name: '永福物流',
    customer_mobile: '13900000000',
    customer_address: '',
    remark: '急',
    plan_back_time: '2026-12-31',
  };
  const stored = {
    object_id: 'c1',
    object_name: '徐州永福物流',
    mobile: null,
    address: '8号',
    longitude: 117,
  };
  expect(customerIdOf(contract)).toBe('c1');
  expect(gapsOf(stored, contract)).toEqual({
    mobile: '13900000000',
    short_name: '徐州永福物流',
    certificate_type: '统一社会信用代码',
  });
});
