/*
 * Tests the rules a contract follows between being edited and being saved. They cover which fields
 * are open, how the delivery rows follow the number of vehicles, how sums and loan figures are
 * worked out, what a save sends and which fault stops it. Most contracts are built from
 * `emptyContract` with `addGroup`, and `withGroup` then fills the group at a given index with its
 * rows, charges or loan. These helpers return a new contract, so a fixture can be shared by
 * several tests and varied in each.
 */
import { recalculate } from './contract-amounts';
import { addGroup, emptyContract, noCharges, removeGroup, withGroup } from './contract-by-group';
import { findContractFault } from './contract-faults';
import { ContractFieldGroups } from './contract-layouts';
import type { Cell, ContractInfo, DeliveryRow, LoanChargeRow, VehicleGroup } from './contract-row';
import { fitDeliveryRows } from './delivery-rows';
import { editingOf, isOpen, type Editing } from './editability';
import { ContractFieldDefs, type ContractFieldKey } from './field-definitions';
import { monthPayRequest } from './loan-figures';
import { buildContractData } from './sent-contract';

describe('what can be changed in a contract', () => {
  // Each case holds a title, the editing state, a field and whether that field is open. The state
  // mixes `type` and `oneself` with columns of the contract. A status may be a text, so '40' has
  // to close as much as 40 does. In the delivered contract `contract_code: true` opens that one
  // column, while the vehicle price stays closed.
  const cases: [string, Partial<Editing> & Record<string, unknown>, ContractFieldKey | undefined, boolean][] =
    [
      ['a draft by its seller', { status: 10 }, 'vehiclePrice', true],
      ['a draft by somebody else', { status: 10, oneself: true }, 'vehiclePrice', false],
      ['only looked at', { status: 10, type: 'check' }, 'vehiclePrice', false],
      ['a column that is worked out', { status: 10 }, 'contractNo', false],
      ['a distributor, who is chosen in a picker', { status: 10 }, 'commissionMerchantName', true],
      ['agreed on', { status: 40 }, 'vehiclePrice', false],
      ['agreed on, a picker', { status: 40 }, 'customerName', false],
      ['agreed on, a row of costs', { status: '40' }, undefined, false],
      ['in force', { status: 50 }, 'customerName', true],
      ['in force, the day of payment', { status: 50 }, 'appointedTime', false],
      ['delivered', { status: 20, contract_status: 2, contract_code: true }, 'vehiclePrice', false],
      [
        'delivered, an open column',
        { status: 20, contract_status: 2, contract_code: true },
        'contractCode',
        true,
      ],
    ];
  // `type` and `oneself` are taken out with their defaults, and whatever is left becomes
  // `modifiableField`. A case without a key asks about a whole row instead of a single field.
  test.each(cases)('%s', (_, { type = 'alter', oneself = false, ...modifiableField }, key, isExpected) => {
    expect(isOpen({ type, oneself, modifiableField }, key && ContractFieldDefs[key])).toBe(isExpected);
  });

  // A row with the code CREATE is open even at status 40, which closes the stored ones. `oneself`
  // still outweighs this.
  test('what was added to a contract that is agreed on', () => {
    const editing = { type: 'alter', oneself: false, modifiableField: { status: 40 } } as const;
    expect(isOpen(editingOf({ opCode: 'CREATE' }, editing))).toBe(true);
    expect(isOpen(editingOf({ opCode: 'CREATE' }, { ...editing, oneself: true }))).toBe(false);
  });
});

describe('one row for each vehicle', () => {
  // A row as its name, "*" for one with a vehicle, "+" for one that was never saved, "-" for one taken away.
  const read = (text: string): DeliveryRow => ({
    order_no: text[0],
    ...(text.includes('*') && { vehicle_vin: 'LZ' }),
    ...(text.includes('+') && { opCode: 'CREATE' }),
    ...(text.includes('-') && { opCode: 'DELETE' }),
  });
  // The reverse of `read`, so that rows can be compared as short texts, including their order.
  const write = ({ order_no, vehicle_vin, opCode }: DeliveryRow) =>
    `${order_no}${vehicle_vin ? '*' : ''}${opCode === 'CREATE' ? '+' : opCode === 'DELETE' ? '-' : ''}`;
  // Rows before, quantity wanted, rows after, quantity granted. Surplus rows go from the front:
  // stored ones are marked as deleted, as in "a- b- c d e", while a never saved "a+" drops out.
  // Raising the quantity to 5 brings the marked rows back before new ones are made. Rows with a
  // vehicle are kept and move to the front when others have to go. With two of them, a wish for 1
  // is refused and the quantity remains 3. Zero and 193000 are refused too, and 2.9 is cut to 2.
  const cases: [string, Cell, string, Cell][] = [
    ['', '3', 'n+ n+ n+', 3],
    ['a b c d e', '3', 'a- b- c d e', 3],
    ['a- b- c d e', '5', 'a b c d e', 5],
    ['a b c*', 2, 'c* a- b', 2],
    ['a+ b c*', 2, 'c* b', 2],
    ['a b* c*', 1, 'a b* c*', 3],
    ['a b c- d- e-', '0', 'a b c- d- e-', 2],
    ['', '0', 'n+', 1],
    ['a b', '', 'a b', ''],
    ['a', '2.9', 'a n+', 2],
    ['a', '193000', 'a', 1],
  ];
  test.each(cases)('%s, %s wanted', (before, wanted, after, quantity) => {
    // Splitting an empty text gives one empty part, which must not become a row.
    const rows = before.split(' ').filter(Boolean).map(read);
    const fitted = fitDeliveryRows(rows, wanted, 1, () => read('n+'));
    expect(fitted.rows.map(write).join(' ')).toBe(after);
    expect(fitted.quantity).toBe(quantity);
    // A message is due when the wish was refused. An emptied field and a cut fraction also differ
    // from the quantity granted, but they pass silently.
    expect(!!fitted.message).toBe(Number(wanted) !== quantity && wanted !== '' && wanted !== '2.9');
  });
});

describe('the sums of a contract', () => {
  // Amounts are mixed texts and numbers, so adding them without conversion would join texts. The
  // deleted 9 must not count.
  const charges = {
    ...noCharges,
    item: [{ income: '50' }, { income: 9, opCode: 'DELETE' as const }],
    insurance: [{ category_income: 30 }],
    charge: [{ income: '10' }],
  };
  const base = {
    vehicle_price: 100,
    vehicle_quantity: '2',
    vehicle_profit: 5,
    discount_amount: 20,
    deposit: 100,
  };
  const first = withGroup(addGroup(emptyContract, base), 0, { charges });
  const contract = addGroup(first, { vehicle_price: '50', vehicle_quantity: 1 });

  test('over all of its groups', () => {
    // For one vehicle of the first group: 100 + 5 profit + 50 + 30 + 10 of charges - 20 discount =
    // 175. Two of them make 350, and the second group adds 50, which gives 400. The other sums are
    // also multiplied by the quantity, such as 30 × 2 = 60 for insurance.
    expect(recalculate(contract, true).contractInfo).toEqual({
      vehicle_amt: 400,
      insurance_amt: 60,
      conversion_amt: 100,
      expense_amt: 20,
      commission_amt: 10,
      contract_money: 400,
      deposit: 200,
    });
    // With `false` the deposit isn't summed up from the groups, and the value entered stays as it
    // is, even as a text.
    expect(recalculate({ ...contract, contractInfo: { deposit: '88' } }, false).contractInfo.deposit).toBe(
      '88',
    );
  });

  test('to the cent', () => {
    const group = { vehicle_price: '100.50', vehicle_quantity: 2 };
    const costly = { ...charges, charge: [{ income: '10.25' }] };
    // The new group replaces the old one, so its profit and discount are gone: (100.50 + 50 + 30 +
    // 10.25) × 2 = 381.50.
    const [{ vehicle_price_total }] = recalculate(
      withGroup(contract, 0, { group, charges: costly }),
      false,
    ).vehicleGroupList;
    expect(vehicle_price_total).toBe(381.5);
  });

  // The figures stand in the order of `columns` below. For a vehicle of 300 and a loan of 200.50,
  // the first payment is 99.50. A charge of 30 with 10 of it lent adds 20 to the total first
  // payment, giving 119.50, and 10 to the whole loan, giving 210.50. A charge with status 30 or
  // one marked as deleted changes none of these.
  const loans: [Cell, LoanChargeRow[], number[]][] = [
    ['200.50', [{ income: 30, loan_amount: '10' }], [99.5, 119.5, 10, 210.5]],
    ['200.50', [{ income: 30, loan_amount: 10, status: '30' }], [99.5, 99.5, 0, 200.5]],
    ['200.50', [{ income: 30, loan_amount: 10, opCode: 'DELETE' }], [99.5, 99.5, 0, 200.5]],
    [300, [], [0, 0, 0, 300]],
  ];
  test.each(loans)('with a loan of %s', (loan_amount, budgetChargeList, figures) => {
    const group = { vehicle_price: 300, vehicle_quantity: 1 };
    const lent = withGroup(addGroup(emptyContract, group), 0, {
      budget: { budget: { group_id: 'g', loan_amount }, budgetChargeList },
    });
    const { budget } = recalculate(lent, false).budgetList[0];
    const columns = ['vehicle_first_pay', 'first_pay_tot', 'charge_loan_amount', 'loan_amount_all'] as const;
    expect(columns.map((column) => budget[column])).toEqual(figures);
  });

  test('the monthly payment is asked for once the loan is complete', () => {
    const budget = { loan_amount: '200000', rate_type: 10, period_number: '24' };
    expect(monthPayRequest(budget)).toBeUndefined();
    expect(monthPayRequest({ ...budget, interest_rate: 6, period_number: '' })).toBeUndefined();
    // Comparing the text also pins the order of the keys and whether a value is sent as a number
    // or as a text. The missing `agent_amount` becomes 0.
    expect(JSON.stringify(monthPayRequest({ ...budget, interest_rate: '6', charge_loan_amount: 5000 }))).toBe(
      '{"loan_amount":"200000","agent_amount":0,"charge_loan_amount":5000,"rate_type":10,"period_number":"24","interest_rate":"6"}',
    );
  });
});

describe('what a save sends', () => {
  const group: VehicleGroup = {
    group_id: 'g',
    vno_id: 7,
    vehicle_price: 0,
    transport_routes: '京沪',
    vehicle_profit: '0',
  };
  const details = [
    { contract_detail_id: 'd1', plan_deliver_time: '2024-05-10' },
    { contract_detail_id: 'd2', plan_deliver_time: '2024-05-10 08:00', vehicle_vin: 'LZ' },
  ];
  const budget = { budget: { group_id: 'g' }, budgetChargeList: [{ self_id: 'c' }] };
  // `own` stands for a column outside the known field lists, and the deposit of 0 shows where a
  // zero is turned into null.
  const info = { contract_no: 'HT1', plan_finish_time: '2024-05-10 00:00:00', own: 1, deposit: 0 };
  const contract = withGroup(addGroup({ ...emptyContract, contractInfo: info }, group), 0, {
    details,
    budget,
  });

  // A new contract is built from the field lists, so `own` is dropped and zeros become null.
  test('of a new contract: only the columns of the server’s tables', () => {
    const data = buildContractData(contract, 'add');
    const [header] = data.vehicle_sale_contracts;
    expect(header).toMatchObject({
      opCode: 'CREATE',
      document_no: 'NewId',
      sign_time: '',
      deposit: null,
      status: 10,
    });
    expect(header.plan_finish_time).toBe('2024-05-10 00:00:00.000');
    expect(header).not.toHaveProperty('own');
    expect(data.vehicle_sale_contract_detail_groups[0]).toMatchObject({
      vehicle_price: null,
      transport_routes: '京沪',
    });
    // The planned day is sent only for the row with a VIN. Its time of 08:00 is replaced by
    // midnight.
    const [free, matched] = data.vehicle_sale_contract_detail;
    expect(free).toMatchObject({ plan_deliver_time: null, deliver_address: '二级展场', approve_status: 0 });
    expect(free).not.toHaveProperty('people_number');
    expect(matched.plan_deliver_time).toBe('2024-05-10 00:00:00.000');
  });

  test('of a stored contract: also the other columns that came with it', () => {
    const data = buildContractData(contract, 'alter');
    // Unlike in a new contract, zeros survive here and unknown columns travel back with the
    // record.
    expect(data.vehicle_sale_contracts[0]).toMatchObject({ opCode: 'UPDATE', own: 1, deposit: 0 });
    expect(data.vehicle_sale_contract_detail_groups[0]).toMatchObject({
      opCode: 'UPDATE',
      vehicle_price: 0,
      customer_id_profit: null,
    });
    expect(data.vehicle_sale_contract_detail[0]).toMatchObject({ opCode: 'UPDATE', people_number: '' });
    // The stored loan gets its model from the group's `vno_id`, which also goes into `self_id`.
    expect(data.vehicle_sale_loan_budget).toEqual([
      { group_id: 'g', opCode: 'UPDATE', self_id: 7, vno_id: 7, loan_type: 10 },
    ]);
    expect(data.vehicle_sale_loan_budget_charge).toEqual([{ self_id: 'c', opCode: 'UPDATE' }]);
    // Building the data must not write these additions into the contract that is still being
    // edited.
    expect(contract.budgetList[0].budget).toEqual({ group_id: 'g' });
  });

  // The loan holds neither value itself, so the save has to take them from the contract and the
  // group as they are by then.
  test('of a loan that was added before the customer and the model were chosen', () => {
    const budget = { budget: { group_id: 'g', opCode: 'CREATE' as const }, budgetChargeList: [] };
    const sold = withGroup({ ...contract, contractInfo: { customer_id: 'c1' } }, 0, { budget });
    const [loan] = buildContractData(sold, 'add').vehicle_sale_loan_budget;
    expect(loan).toMatchObject({ customer_id: 'c1', vno_id: 7 });
  });

  // Removing the first group must not shift the pairing of loans and groups. A loan matched with
  // the wrong group would send model 7 instead of 9. This is tried with a stored first group and
  // with one that was never saved.
  test.each([undefined, 'CREATE'] as const)(
    'of a loan whose group follows a removed one (%s): the model of its own group',
    (opCode) => {
      const sold = addGroup(addGroup(emptyContract, { group_id: 'f', vno_id: 7, opCode }), { vno_id: 9 });
      const lent = withGroup(sold, 1, { budget: { budget: { group_id: 'g' }, budgetChargeList: [] } });
      const [loan] = buildContractData(removeGroup(lent, 0), 'alter').vehicle_sale_loan_budget;
      expect(loan).toMatchObject({ group_id: 'g', vno_id: 9, self_id: 9 });
    },
  );

  // The stored charge is deleted along with its loan. The new one is left out, as the server has
  // nothing to delete for it.
  test('of a loan that is deleted: only the charges that the server knows', () => {
    const budget = { group_id: 'g', opCode: 'DELETE' as const };
    const budgetChargeList: LoanChargeRow[] = [{ self_id: 'c' }, { self_id: 'new', opCode: 'CREATE' }];
    const data = buildContractData(withGroup(contract, 0, { budget: { budget, budgetChargeList } }), 'alter');
    expect(data.vehicle_sale_loan_budget_charge).toEqual([{ self_id: 'c', opCode: 'DELETE' }]);
  });
});

describe('why a contract can not be saved', () => {
  // Fills every column of the given layouts with a text, so that a case fails only through what it
  // changes itself.
  const fill = (keys: readonly (readonly ContractFieldKey[])[]) =>
    Object.fromEntries(keys.flat().map((key) => [ContractFieldDefs[key].fieldName, '填']));
  const days = { plan_finish_time: '2026-12-24', appointed_time: '2026-12-24' };
  const info: ContractInfo = {
    ...fill([ContractFieldGroups.contract, ContractFieldGroups.salesMessage]),
    ...days,
    sale_mode: 30,
    customer_city: '徐州市',
  };
  const group: VehicleGroup = { ...fill([ContractFieldGroups.vehicleGroup]), vehicle_profit: 0 };
  const row = { order_no: 'DD1' };
  const draft: Editing = { type: 'alter', oneself: false, modifiableField: { status: 10 } };
  // Delivered one day after the planned day and without a reason, which is a fault until
  // `delay_deliver_reason` is filled.
  const late = { plan_deliver_time: '2026-12-20', real_deliver_time: '2026-12-21 09:00:00', order_no: 'DD1' };
  // The expected message, then changes to the contract and to the group, then the delivery rows.
  // An order number or a VIN is enough for a row, and deleted rows aren't checked. VINs are
  // compared by their last eight characters, so the long one ending in 12345678 repeats the short
  // one. Payment on the planned finishing day passes, but one day later, on the 25th, doesn't. A
  // price of '0.00' counts as not filled in.
  const cases: [string | undefined, ContractInfo, VehicleGroup, DeliveryRow[]][] = [
    [undefined, {}, {}, [row]],
    ['签约客户未填写', { customer_name: '' }, {}, [row]],
    ['请填写分销商', { sale_mode: '10', commission_merchant_name: null }, {}, [row]],
    ['分组1佣金客户未填写', {}, { vehicle_profit: '5', customer_name_profit: '' }, [row]],
    ['分组1的交付跟踪的第2订单号和VIN必须填写其中一项', {}, {}, [row, {}]],
    [undefined, {}, {}, [row, { opCode: 'DELETE', vehicle_vin: '123' }]],
    ['VIN码必须8位或17位数字', {}, {}, [{ vehicle_vin: '1234567890' }]],
    [
      '分组1的交付跟踪,有VIN重复',
      {},
      {},
      [{ vehicle_vin: 'LZZ5EXSD712345678' }, { vehicle_vin: '12345678' }],
    ],
    ['实际交付日期大于计划交付日期必须填写延期交付原因', {}, {}, [late]],
    ['延期原因为其他时必须填写备注', {}, {}, [{ ...late, delay_deliver_reason: '其他' }]],
    ['修改计划交付时必须填写延期交付原因', {}, {}, [{ ...row, isModify: true }]],
    ['请填完整的省市区信息', { customer_city: '', customer_area: '' }, {}, [row]],
    ['约定回款日期不能大约计划交付日期', { appointed_time: '2026-12-25' }, {}, [row]],
    ['分组1   单车售价未填写', {}, { vehicle_price: '0.00' }, [row]],
  ];
  test.each(cases)('%s', (fault, changedInfo, changedGroup, details) => {
    const contract = addGroup(
      { ...emptyContract, contractInfo: { ...info, ...changedInfo } },
      { ...group, ...changedGroup },
    );
    expect(findContractFault(withGroup(contract, 0, { details }), draft)?.message).toBe(fault);
  });

  test('a loan without a rate, or no vehicle at all', () => {
    const budget = {
      ...fill([ContractFieldGroups.budget]),
      sale_loan_budget_id: 'b',
      group_id: 'g',
      interest_rate: 0,
    };
    const contract = withGroup(addGroup({ ...emptyContract, contractInfo: info }, group), 0, {
      details: [row],
      budget: { budget, budgetChargeList: [] },
    });
    // A rate of 0 counts as missing.
    expect(findContractFault(contract, draft)?.message).toBe('利率(%)未填写');
    const others = addGroup(contract, group);
    // The faulty loan leaves with its group and must no longer block the save, while the remaining
    // group needs no loan.
    const rest = removeGroup(withGroup(others, 1, { details: [row] }), 0);
    expect(findContractFault(rest, draft)?.message).toBeUndefined();
    expect(findContractFault({ ...emptyContract, contractInfo: info }, draft)?.message).toBe(
      '请填写车型信息',
    );
  });

  // `buy_type: true` opens that column in a delivered contract, which makes it a field that can be
  // reported as empty.
  const delivered = { status: 40, contract_status: 2, contract_code: true, buy_type: true };
  const closed: [string, Partial<Editing>, string | undefined][] = [
    ['somebody who only supplies vehicles', { oneself: true, modifiableField: { status: 10 } }, undefined],
    ['the seller of a contract that is agreed on', { modifiableField: { status: 40 } }, undefined],
    ['the seller of a delivered contract', { modifiableField: delivered }, '购车方式未填写'],
  ];
  test.each(closed)('fields that are closed to %s aren’t checked', (_, editing, fault) => {
    // Nearly everything is missing here and the delivery rows are faulty as well, so silence shows
    // that closed fields are skipped.
    const contract = withGroup(addGroup(emptyContract, { vehicle_profit: 5 }), 0, { details: [late, {}] });
    expect(findContractFault(contract, { ...draft, ...editing })?.message).toBe(fault);
    // Repeated VINs are reported even where the fields are closed. An open empty field comes
    // first, which is why `fault` takes precedence.
    const twice = withGroup(contract, 0, { details: [{ vehicle_vin: '1' }, { vehicle_vin: '1' }] });
    expect(findContractFault(twice, { ...draft, ...editing })?.message).toBe(
      fault ?? '分组1的交付跟踪,有VIN重复',
    );
  });
});
