/*
 * Checks what a vehicle search sends, how totals are laid out, and which facts each status shows.
 * The searches share one condition and one question, and each case replaces only the members it is
 * about.
 */
import { vehicleFacts } from './vehicle-facts';
import {
  readTotals,
  vehicleParameters,
  type VehicleQuestion,
  type VehicleStockFilter,
  type VehicleStockRow,
} from './vehicle-stock';

/**
 * Codes are a number and texts on purpose: the request must return each as it came, so the default
 * filter expects 1 and "3", without kind 2.
 */
const condition = {
  vehicleKinds: [
    { code: 1, meaning: '牵引车' },
    { code: '2', meaning: '挂车' },
    { code: '3', meaning: '自卸车' },
  ],
  vehicleWarehouse: [],
};
const question: VehicleQuestion = {
  type: 'stock',
  storageAgeType: 'storageAgeInvoice',
  order: 'desc',
  keyword: '',
};

// Several states are joined by quote, comma, quote, without outer quotes. An empty bound is
// dropped while "0" stays, and flags become numbers. Clearing a filter sends none of its members,
// unlike having no filter, which brings in the defaults.
test.each<[string, VehicleStockFilter | undefined, object]>([
  ['the default filter', undefined, { vehicleKind: [1, '3'], vehicleStatus: '未订购' }],
  ['two states', { vehicleStatus: ['未订购', '已订购'] }, { vehicleStatus: "未订购','已订购" }],
  ['a bound of 0', { payDayMin: '', payDayMax: '0' }, { payDayMax: '0' }],
  ['what is not written off', { wirteOffFlag: ['0'] }, { wirteOffFlag: [0] }],
  ['cleared filters', { vehicleStatus: [], vehicleColor: '', stationIds: undefined }, {}],
])('vehicles are asked for by %s', (_, filter, criteria) => {
  const { searchCriteria, ...others } = vehicleParameters({ ...question, filter }, condition);
  const always = { filterStr: '', storageAgeType: 'storageAgeInvoice', orderBy: 'desc' };
  expect(JSON.parse(searchCriteria)).toEqual({ ...criteria, ...always });
  // In stock mode without a station, nothing is sent besides the criteria.
  expect(others).toEqual({});
});

test('the station is sent in two places, and `onWayType` only for vehicles that aren’t in stock', () => {
  const filter = { stationIds: '1', wareHouseId: '2' };
  const sent = vehicleParameters({ ...question, filter, type: 'onway' }, condition);
  expect(sent).toMatchObject({ stationIds: '1', onWayType: 'onWay' });
  expect(JSON.parse(sent['searchCriteria'])).toMatchObject(filter);
  expect(vehicleParameters({ ...question, type: 'order' }, condition)).toMatchObject({ onWayType: 'order' });
});

// A count missing from a known summary reads 0, while an unknown summary gives dashes. Four
// figures fill two lines; the two of "order" fill one, and the empty second line is dropped.
test('totals by mode', () => {
  expect(readTotals('stock', { totalCost: 1_234_567.5, totalCount: 3 })).toEqual([
    ['金额：1,234,567.5', '订购台数：0'],
    ['总台数：3', '可售台数：0'],
  ]);
  expect(readTotals('order', undefined)).toEqual([['金额：–', '可开票台数：–']]);
});

const labels = (vehicle: VehicleStockRow, type?: 'stock' | 'onway') =>
  vehicleFacts(vehicle, type).map(({ label }) => label);

test('the facts of a vehicle depend on its status', () => {
  // A conversion status of "0" counts as none, so an unordered vehicle shows no conversion fact.
  const [name, free] = ['车辆名称', labels({ realStatus: '未订购', conversion_status: '0' }, 'stock')];
  expect(free).toEqual([name, '车型类型', 'VIN', '站点', '车辆成本', '最低限价', '品系', '合格证领取时间']);
  // Without a type, the certificate date is left out.
  expect(labels({ realStatus: '未订购' })).not.toContain('合格证领取时间');
  expect(labels({ realStatus: '在途', conversion_status: '1' }, 'stock')).toEqual([
    ...['VIN', '品系', '改装信息', '最低限价', '有效起始日期', '有效结束日期'],
  ]);
  // This status has no list of its own, so the common one applies, which starts with the VIN
  // instead of the name.
  expect(labels({ realStatus: '退货出库' })[0]).toBe('VIN');
});

// Only ordered vehicles state the fee, or say that there are no conversions.
test.each<[VehicleStockRow, object]>([
  [{ conversion_status: null }, { value: '未改装' }],
  [
    { conversion_status: '1', modified_fee: 7200.5 },
    { value: '7,200.5', isOpen: true },
  ],
])('the conversions of an ordered vehicle: %j', (vehicle, fact) => {
  const facts = vehicleFacts({ ...vehicle, realStatus: '已订购' });
  expect(facts.find(({ label }) => label === '改装信息')).toMatchObject(fact);
});
