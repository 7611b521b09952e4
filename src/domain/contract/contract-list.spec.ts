/*
 * Checks how a list filter becomes request parameters, when it counts as a search, and how rows
 * are sifted and counted down. Most tests go through `fieldsOf`, which separates the JSON
 * condition from the fields sent beside it. Tests that depend on the day set the clock or pass
 * `now`, so results don't change with the date.
 */
import {
  contractParameters,
  deliveryCountdown,
  isSearch,
  withoutClosed,
  type ContractListFilter,
  type ContractListRow,
} from './contract-list';

/**
 * Parsing `jsonData` drops columns that are undefined, as `JSON.stringify` omits them, so `{}`
 * means that no condition is sent.
 */
function fieldsOf(filter: ContractListFilter, isFilter = true) {
  const { jsonData, ...fields } = contractParameters({ filter, keyword: '', orderBy: '', isFilter }, 1);
  return { condition: JSON.parse(String(jsonData)) as unknown, fields };
}

// '自定义' isn't one of `contractPeriods`, so `withPeriods` leaves the typed days alone.
test.each<[string, ContractListFilter, object]>([
  ['all statuses', { status: '' }, {}],
  [
    'a last day, up to its end',
    { planFinishTime__lte: '2024-05-10' },
    { planFinishTime__lte: '2024-05-10 23:59:59' },
  ],
  [
    'a first day, from its beginning',
    { createTime__gte: '2024-05-10', createTime__lte: null, selectCreate: '自定义' },
    { createTime__gte: '2024-05-10 00:00:00' },
  ],
  ['paid in part', { receiveMoneyType: 'remainMoney__gt' }, { remainMoney__gt: 0 }],
  ['everybody', { isAll: true, user_id: 'u1', user_name: '全部' }, {}],
  ['somebody', { isAll: false, user_id: 'u1', user_name: '王强' }, { user_id: 'u1' }],
])('contracts are asked for by %s', (_, filter, condition) => {
  expect(fieldsOf(filter).condition).toEqual(condition);
});

test('a period such as "本月" means the current month, whenever it was chosen', () => {
  vi.useFakeTimers({ now: new Date('2024-05-01T08:00') });
  // Restores the real clock even if an expectation fails, so that later tests don't run in May
  // 2024.
  onTestFinished(() => void vi.useRealTimers());
  const chosenInApril = {
    selectCreate: '本月',
    createTime__gte: '2024-04-01',
    createTime__lte: '2024-04-30',
  };
  expect(fieldsOf(chosenInApril).condition).toEqual({
    createTime__gte: '2024-05-01 00:00:00',
    createTime__lte: '2024-05-31 23:59:59',
  });
});

test('filters for vehicles are sent beside the condition, not in it', () => {
  const { condition, fields } = fieldsOf({ chooseVin: 'false', vehicleVin: '', supply: 'true' });
  expect(condition).toEqual({});
  expect(fields).toMatchObject({ keyword: '', orderBy: '', chooseVin: 'false', match: 'true' });
  // `withoutEmpty` has removed the empty string.
  expect(fields['vehicleVin']).toBeUndefined();
});

// Row four expects false because `isSearch` sets `isAll` for a user who sees only his own
// contracts, which drops `user_id` and leaves `{}`.
test.each<[ContractListFilter, boolean, boolean]>([
  [{ status: '50', isAll: true, chooseVin: 'null', createTime__gte: '' }, true, false],
  [{ vehicleVin: '1005' }, true, true],
  [{ user_id: 'u1', isAll: false }, true, true],
  [{ user_id: 'u1', isAll: false }, false, false],
])('the filter %j counts as a search (user sees all: %s): %s', (filter, seesAll, isExpected) => {
  expect(isSearch({ filter, keyword: '', orderBy: '', isFilter: true }, seesAll)).toBe(isExpected);
});

test('revoked and voided contracts are left out until a filter is chosen', () => {
  expect(fieldsOf({}, false).condition).toEqual({ status__lt: '70' });
  const rows: ContractListRow[] = [{ contractNo: 'A', status: '70' }, { contractNo: 'B' }];
  const question = { filter: {}, keyword: '', orderBy: '' };
  // Row B has no status: `Number(undefined)` is NaN, which is not >= 70, so it stays.
  expect(withoutClosed(rows, { ...question, isFilter: false })).toEqual([rows[1]]);
  expect(withoutClosed(rows, { ...question, isFilter: true })).toEqual(rows);
});

// At UTC+8, 05:00 is still 9 May in UTC; counting from UTC midnight would give 0 days late instead
// of 1.
test('a day begins at midnight in the user’s time zone', () => {
  const earlyMorning = new Date('2024-05-10T05:00').getTime();
  const contract = { contractNo: 'A', planFinishTime: '2024-05-09' };
  expect(deliveryCountdown(contract, earlyMorning)).toBe(', 逾期交车1天');
});

// Parts of a day are dropped: 33 hours before 12 May count as 1 day, 57 hours before 13 May as 2.
// On the planned day itself the count is 0, which is shown as 1.
test.each([
  ['2024-05-08', ', 逾期交车2天'],
  ['2024-05-10', ', 距离交车1天'],
  ['2024-05-12', ', 距离交车1天'],
  ['2024-05-13', ', 距离交车2天'],
  ['', ''],
])('the countdown to a delivery planned for "%s"', (planFinishTime, text) => {
  const now = new Date('2024-05-10T15:00').getTime();
  expect(deliveryCountdown({ contractNo: 'A', planFinishTime }, now)).toBe(text);
  expect(deliveryCountdown({ contractNo: 'A', planFinishTime, contractStatus: '2' }, now)).toBe('');
});
