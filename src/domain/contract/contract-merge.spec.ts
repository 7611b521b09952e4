/*
 * Checks the three-way merge of contracts by building a stored, a former and an own version and
 * comparing the merged groups, rows, charges and loans. `contractOf` gives each version a group
 * with the same id, as groups and rows are matched by id. The order of arguments matters:
 * `mergeContracts` takes the stored version first, then the former one, then the user's own. Later
 * tests cover saves whose answer never arrived, where the former version is what was sent.
 */
import { addGroup, emptyContract, noCharges, withGroup, type ContractFormValues } from './contract-by-group';
import type { ContractInfo, DeliveryRow, LoanRow, VehicleGroup } from './contract-row';
import { mergeContracts } from './contract-merge';

/**
 * A row entered here and not stored yet; its id is unknown to the other versions until
 * `uniteAdded` pairs it with a stored one.
 */
const added = (id: string): DeliveryRow => ({ contract_detail_id: id, opCode: 'CREATE' });

/**
 * The id 'g' comes before the spread, so a test could override it. Without a common id,
 * `mergeContracts` would treat the groups as different ones.
 */
function contractOf(info: ContractInfo, group: VehicleGroup, ...details: DeliveryRow[]): ContractFormValues {
  const contract = addGroup({ ...emptyContract, contractInfo: info }, { group_id: 'g', ...group });
  return withGroup(contract, 0, { details });
}

test('two people change a contract, and both changes stand', () => {
  const [first, second] = [{ contract_detail_id: 1 }, { contract_detail_id: 2 }];
  const before = contractOf(
    { linkman: '甲', modify_time: '1', file_urls: 'a;his;own' },
    { vehicle_quantity: 2 },
    first,
    second,
  );
  const own = contractOf(
    { linkman: '乙', modify_time: '1', file_urls: 'a;his;c' },
    { vehicle_quantity: '3', vehicle_price: '5' },
    { ...first, opCode: 'DELETE' },
    { ...second, order_no: 'DD' },
    added('own'),
    added('more'),
  );
  const his = { ...second, vehicle_vin: 'LZ' };
  const stored = contractOf(
    { linkman: '甲', deposit: 9, modify_time: '2', file_urls: 'a;own;b' },
    { vehicle_quantity: 3, vehicle_color: '红' },
    first,
    his,
    { contract_detail_id: 3 },
  );
  const both = mergeContracts(stored, before, addGroup(own, { group_id: 'new', opCode: 'CREATE' }));
  // For the files, `own` was removed here and `his` there, while `c` and `b` were added: only `a`,
  // `c` and `b` remain. `modify_time` wasn't changed here, so the stored '2' stands.
  expect(both.contractInfo).toEqual({ linkman: '乙', deposit: 9, modify_time: '2', file_urls: 'a;c;b' });
  expect(both.vehicleGroupList).toEqual([
    { group_id: 'g', vehicle_quantity: 3, vehicle_price: '5', vehicle_color: '红' },
    { group_id: 'new', opCode: 'CREATE' },
  ]);
  // The row 'own' takes the id 3 of the row added elsewhere, and 'more' finds no partner and stays
  // new. With `first` deleted, three live rows are left, which also gives the group its quantity
  // as a number.
  expect(both.vehicleDetailList).toEqual([
    [{ ...first, opCode: 'DELETE' }, { ...his, order_no: 'DD' }, { contract_detail_id: 3 }, added('more')],
    [],
  ]);
});

const [first, second] = ['first', 'second'].map((id): DeliveryRow => ({ contract_detail_id: id }));
const found = (row: DeliveryRow, vehicle_vin = 'LZ1'): DeliveryRow => ({ ...row, vehicle_vin });
/**
 * A deleted row stays in the list with its mark, so rows must be counted with `isLive`.
 */
const away = (row: DeliveryRow): DeliveryRow => ({ ...row, opCode: 'DELETE' });
const [two, one] = [2, 1].map((vehicle_quantity) => ({ vehicle_vno: 'A', vehicle_quantity }));
const other = { ...two, vehicle_vno: 'B' };

// In the first case one vehicle is to be sold, but the colleague's LZ1 keeps its row, so the row
// without a vehicle is given up instead. In the third, LZ1 holds the first row and LZ2 moves to
// the free second one. In the last two, `areModelsAtOdds` holds, and the stored model and rows win
// over the user's own.
test.each<[string, stored: ContractFormValues, own: ContractFormValues, group: object, rows: DeliveryRow[]]>([
  [
    'the seller removes a row for which a colleague has found a vehicle',
    contractOf({}, two, found(first), second),
    contractOf({}, one, away(first), second),
    one,
    [found(first), away(second)],
  ],
  [
    'a vehicle was found for a row that a colleague has removed',
    contractOf({}, one, second),
    contractOf({}, two, found(first), second),
    one,
    [found(second)],
  ],
  [
    'two vehicles were found for one row',
    contractOf({}, two, found(first), second),
    contractOf({}, two, found(first, 'LZ2'), second),
    two,
    [found(first), found(second, 'LZ2')],
  ],
  [
    'each has removed another vehicle, and one fewer is sold',
    contractOf({}, one, second),
    contractOf({}, one, first, away(second)),
    one,
    [{ ...second, opCode: 'UPDATE' }],
  ],
  [
    'another model is chosen, and a colleague has found a vehicle of the first one',
    contractOf({}, two, found(first), second),
    contractOf({}, other, first, second),
    two,
    [found(first), second],
  ],
  [
    'a vehicle was found, and a colleague has chosen another model',
    contractOf({}, other, first, second),
    contractOf({}, two, found(first), second),
    other,
    [first, second],
  ],
])('%s: the contract keeps to the rules for vehicles', (_, stored, own, group, rows) => {
  // In each case the former version has two rows without vehicles, so an own quantity of 2 counts
  // as unchanged and the stored quantity is taken.
  const both = mergeContracts(stored, contractOf({}, two, first, second), own);
  expect(both.vehicleGroupList).toEqual([{ group_id: 'g', ...group }]);
  expect(both.vehicleDetailList).toEqual([rows]);
});

test('what a seller enters on two phones is sold only once', () => {
  const withCharge = (contract: ContractFormValues, charge_group_id: string, income: number) =>
    withGroup(contract, 0, {
      charges: { ...noCharges, charge: [{ charge_group_id, charge_name: '运费', income, opCode: 'CREATE' }] },
    });
  const three = { vehicle_quantity: 3 };
  const theirs = withCharge(contractOf({}, three, first, second, added('theirs')), 'theirs', 1500);
  const mine = withCharge(contractOf({}, three, first, second, added('mine')), 'mine', 1600);
  const both = mergeContracts(theirs, contractOf({}, two, first, second), mine);
  expect(both.vehicleDetailList).toEqual([[first, second, added('theirs')]]);
  // Charges are paired by `charge_name`: the stored id stays, and the income typed here, 1600,
  // replaces 1500.
  expect(both.chargeListGroup[0].charge).toMatchObject([{ charge_group_id: 'theirs', income: 1600 }]);
});

// What was sent serves as the former version, so its CREATE marks don't count as changes. 'gone'
// was stored but is no longer wanted, so it is deleted and its vehicle released. `first` was
// deleted by that save and is wanted again, so it has to be created anew.
test('after a save whose answer was lost, only what was typed since is changed', () => {
  const [own, gone] = [added('own'), added('gone')];
  const sent = contractOf({}, two, own, found(gone), away(first));
  const stored = contractOf({}, two, { contract_detail_id: 'own' }, found({ contract_detail_id: 'gone' }));
  const both = mergeContracts(stored, sent, contractOf({}, two, { ...own, order_no: 'DD' }, first));
  expect(both.vehicleDetailList).toEqual([
    [
      { contract_detail_id: 'own', order_no: 'DD' },
      { contract_detail_id: 'gone', vehicle_vin: '', opCode: 'DELETE' },
      { ...first, opCode: 'CREATE' },
    ],
  ]);
  expect(mergeContracts(stored, sent, emptyContract).vehicleGroupList).toMatchObject([{ opCode: 'DELETE' }]);
});

// The group is missing from the stored contract, but its former version is already deleted, so
// `mergeContracts` doesn't take this for a colleague's deletion. Its loan is created anew too and
// gives up the number XD1.
test('a group that was deleted by a save whose answer was lost is created again if the user keeps it', () => {
  const sent = contractOf({}, { opCode: 'DELETE' }, away(first));
  const kept = contractOf({}, { vehicle_price: '5' }, first);
  const lent = withGroup(kept, 0, {
    budget: { budget: { group_id: 'g', document_no: 'XD1' }, budgetChargeList: [] },
  });
  const contract = mergeContracts({ ...emptyContract, contractInfo: {} }, sent, lent);
  expect(contract.vehicleGroupList).toEqual([{ group_id: 'g', vehicle_price: '5', opCode: 'CREATE' }]);
  expect(contract.vehicleDetailList).toEqual([[{ ...first, opCode: 'CREATE' }]]);
  expect(contract.budgetList[0].budget).toMatchObject({ document_no: 'NewID', opCode: 'CREATE' });
});

// Status 50 is past the limit of 30 in `isBudgetOpen`, so the stored loan is returned whole and
// the 900 typed here is dropped.
test('a loan that has been agreed on meanwhile isn’t changed', () => {
  // The loan needs its `group_id`: without one, `isLent` takes the group as having no loan.
  const withLoan = (budget: LoanRow) =>
    withGroup(contractOf({}, two, first), 0, { budget: { budget, budgetChargeList: [] } });
  const loan = { group_id: 'g', loan_amount: 100, status: 10 };
  const agreed = withLoan({ ...loan, status: 50 });
  const both = mergeContracts(agreed, withLoan(loan), withLoan({ ...loan, loan_amount: 900 }));
  expect(both.budgetList).toEqual(agreed.budgetList);
});
