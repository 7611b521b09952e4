/*
 * Fills a company's tables with colleagues, customers and counterparties whose values follow from
 * a running index, so a row can be predicted from its number. Each customer goes through
 * `addCustomer` and then `seedDealings`, which adds a lead, follow-ups and, for won customers, a
 * sale through `seedPurchase`. The functions share `company.tables`, and their order matters:
 * models and users must be there before customers, since leads read a model and sales look up
 * their seller. `seedRelatedObjects` replaces its table, so it has to run before `seedCustomers`
 * adds counterparties to it.
 */
import type { Company } from '../dealership/company';
import { toCounterparty } from '../dealership/counterparties';
import { completeFollowUp } from '../dealership/follow-ups';
import type { Row } from '../dealership/tables';
import { crmBaseData, intentLevels } from './code-lists';
import { addSale } from './sale';
import { onDay, pick } from './turns';

/**
 * The keys are single characters, because `addCustomer` drops exactly one to get the given name.
 * Moving an entry renames seeded people.
 */
const surnames = {
  王: 'wang',
  李: 'li',
  张: 'zhang',
  刘: 'liu',
  陈: 'chen',
  杨: 'yang',
  赵: 'zhao',
  黄: 'huang',
  周: 'zhou',
  吴: 'wu',
  徐: 'xu',
  孙: 'sun',
  胡: 'hu',
  朱: 'zhu',
  高: 'gao',
  林: 'lin',
  何: 'he',
  郭: 'guo',
  马: 'ma',
};
const givenNames = {
  建国: 'jianguo',
  志强: 'zhiqiang',
  秀英: 'xiuying',
  磊: 'lei',
  伟: 'wei',
  桂兰: 'guilan',
  海涛: 'haitao',
  永福: 'yongfu',
  丽娟: 'lijuan',
  长青: 'changqing',
  军: 'jun',
  玉梅: 'yumei',
  世杰: 'shijie',
};

/** Names as in the region table, and a point in that region. */
export type Place = readonly [
  province: string,
  city: string,
  area: string | null,
  longitude: number,
  latitude: number,
];

const places: Place[] = [
  ['江苏省', '徐州市', '铜山区', 117.17, 34.18],
  ['江苏省', '徐州市', '云龙区', 117.25, 34.25],
  ['江苏省', '徐州市', '邳州市', 117.96, 34.33],
  ['山东省', '济宁市', '梁山县', 116.1, 35.8],
  ['山东省', '济宁市', '任城区', 116.6, 35.41],
  ['安徽省', '宿州市', '埇桥区', 116.98, 33.64],
  ['内蒙古自治区', '鄂尔多斯市', '准格尔旗', 111.24, 39.86],
];
const trades = ['运输', '物流', '工程机械租赁', '商贸', '渣土清运'];
const kinds = ['车辆终端', '二级站点', '挂靠公司', '改装厂'];
/**
 * The first entry stands twice, so half of the customers get it.
 */
const standings = ['一般客户', '一般客户', '大客户', '战略客户'];
const industries = ['煤炭运输', '钢材运输', '集装箱运输', '渣土运输', '冷链运输'];
/**
 * Real records have gaps: every column except the `certain` ones is null in one of thirteen rows. Thirteen shares no
 * factor with the other cycles of the seed, so each gap occurs in customers of every state.
 */
function withGaps(index: number, row: Row, ...certain: string[]): Row {
  // `place` is the column's position in the record, so inserting a column moves the gaps of those
  // after it. Row 4 has its gaps at positions 9 and 22, because the sums are 13 and 26; a column
  // named in `certain` keeps its value even there.
  const columns = Object.entries(row).map(([column, value], place) => {
    const isGap = (index + place) % 13 === 0 && !certain.includes(column);
    return [column, isGap ? null : value];
  });
  return Object.fromEntries(columns);
}

/**
 * The surname changes with every index, the given name with every third: index 4 takes the fifth
 * surname and the second given name. The sequence starts again after 741 indexes, the least common
 * multiple of 19 and 3 × 13.
 */
function personName(index: number): { name: string; reading: string } {
  const [surname, first] = pick(Object.entries(surnames), index);
  const [given, second] = pick(Object.entries(givenNames), Math.floor(index / 3));
  return { name: surname + given, reading: first + second };
}

/**
 * The callers keep their numbers apart by ranges: colleagues count from 0, customers from 1000,
 * related objects from 5000. The part after `13` keeps its nine digits up to index 12627.
 */
function mobile(index: number): string {
  return `13${String(900_000_000 + index * 7919).padStart(9, '0')}`;
}

/** Colleagues: the ones with a login, and many more. Neighbours in the list belong to different units. */
export function seedUsers(company: Company, count: number): void {
  const units = company.departments.filter((unit) => unit.unit_type && unit.default_station);
  const stationOf = (stationId?: string | null) =>
    company.stations.find((station) => station.stationId === stationId)?.stationName;
  const isInSales = (unit: string) => unit.startsWith('销售');
  // The staff come first and keep their order, which `staffReadings` and the test of `index <
  // known.length` rely on. The unit is the main one, else the first secondary one. Ids are
  // compared as strings, and an unknown one falls back to the first unit.
  const known = company.staff.map(({ userNo, extend, units: { major, secondary } }, index) => {
    const own = major ?? secondary?.[0];
    const unit = units.find((other) => other.unit_id === String(own?.department_id)) ?? units[0];
    return {
      id: extend.userId,
      no: userNo,
      name: extend.userName,
      reading: pick(staffReadings, index),
      unit,
    };
  });
  // A `count` below the number of staff gives a negative length, which `Array.from` treats as
  // zero, so the staff are still listed in full.
  const others = Array.from({ length: count - known.length }, (_, index) => {
    const { name, reading } = personName(index * 5 + 1);
    const no = String(4001 + index);
    // The first id is part of another one, so a search for a piece of an id would find the wrong colleague.
    return { id: index ? `u${no}` : '13', no, name, reading, unit: pick(units, index) };
  });
  company.tables.users = [...known, ...others].map(({ id, no, name, reading, unit }, index) => {
    const user = {
      user_id: id,
      user_no: no,
      user_name: name,
      name_pinyin: reading,
      avatar_url: null,
      unit_name: stationOf(unit.default_station),
      department: unit.unit_id,
      department_name: unit.unit_name,
      mobile: mobile(index),
      phone: `0516-8${String(1000000 + index * 37).slice(0, 7)}`,
      email: `${no}@example.com`,
      icq: null,
      // Role 35 looks after customers, role 40 checks their follow-ups.
      role_type: isInSales(unit.unit_name) ? `30,35${index % 8 === 3 ? ',40' : ''}` : '20',
      sale_mode: isInSales(unit.unit_name) ? 30 : null,
    };
    // Staff rows stay complete; only the invented colleagues have gaps.
    if (index < known.length) return user;
    // Maintainers are chosen by their station, so salespeople always have a unit.
    const certain = ['user_id', 'user_name', ...(isInSales(unit.unit_name) ? ['unit_name'] : [])];
    return withGaps(index, user, ...certain);
  });
}

/**
 * In the order of `company.staff`; a fourth member would get the first reading again.
 */
const staffReadings = ['wangqiang', 'limin', 'ouyangjianguo'];

/** Customers in every state: free, new, wooed, won, lost, overdue, forgotten. */
export function seedCustomers(company: Company, count: number, regions = places): void {
  const { tables } = company;
  const sellers = company.staff.map((member) => member.extend.userId);
  const known = tables.interested_customers.length;
  // Continues after the customers already in the table, so that `index` equals the one
  // `addCustomer` takes from the table's length. For that, each round must add exactly one
  // customer.
  for (let index = known; index < known + count; index++) {
    // The first salesperson looks after two of three customers; every ninth has no maintainer.
    const maintainer = index % 9 === 8 ? null : index % 3 === 2 ? pick(sellers.slice(1), index) : sellers[0];
    const customer = addCustomer(company, maintainer, regions);
    seedDealings(company, customer, index);
  }
  // Set after the loop, because `seedDealings` compares `maintainer_id` with a single user id and
  // would find nobody for a joined pair. The table must hold at least three customers by now.
  const [first, second, third] = tables.interested_customers;
  first['object_name'] = '内蒙古自治区鄂尔多斯市准格尔旗薛家湾镇兴隆矿区大宗货物道路运输有限责任公司';
  second['maintainer_id'] = sellers.slice(0, 2).join(',');
  third['mobile'] = null;
}

/**
 * The new row is numbered by the table's length, so ids stay unique only while no row is removed.
 * The returned row is the one in the table, and callers change it in place.
 */
export function addCustomer(company: Company, maintainer: Row[string], regions = places): Row {
  const { interested_customers } = company.tables;
  const index = interested_customers.length;
  const [province, city, area, longitude, latitude] = pick(regions, index);
  // A second level that doesn't end in `市` gives way to the area, if there is one, in the name of
  // a company.
  const town = city.endsWith('市') || !area ? city : area;
  const person = personName(index);
  const isCompany = index % 3 === 0;
  // The minus in `create_time` applies before `%`, and the remainder keeps the sign, so index 181
  // gives -905 % 900 = -5. A change is never dated before the creation, as `index % 30` can't
  // exceed five times `index % 180`.
  const record = {
    object_id: `c${1000 + index}`,
    object_no: `KH${String(10_000 + index)}`,
    object_name: isCompany
      ? `${town.replace('市', '')}${person.name.slice(1)}${pick(trades, index)}有限公司`
      : person.name,
    linkman: person.name,
    mobile: mobile(1000 + index),
    customer_phone: null,
    certificate_type: isCompany ? '统一社会信用代码' : '身份证',
    certificate_no: isCompany
      ? `9132030${String(10_000_000_000 + index * 7919)}`
      : `32030319${String(7_001_010_000 + index * 37)}`,
    province,
    city,
    area,
    address: `${area ?? town}工业园${(index % 40) + 1}号`,
    longitude: longitude + ((index * 7) % 50) / 1000,
    latitude: latitude + ((index * 11) % 50) / 1000,
    customer_kind: pick(kinds, index),
    object_property: pick(standings, index),
    profession: pick(industries, index),
    customer_source: '来店',
    maintainer_id: maintainer,
    creator: company.staff.find(({ extend }) => extend.userId === maintainer)?.extend.userName,
    department: company.departments.find((unit) => unit.unit_type)?.unit_id,
    create_time: onDay(-(index * 5) % 900),
    modify_time: onDay(-(index % 30)),
  };
  // Leads and follow-ups refer to the customer by id, and `maintainer_id` decides who gets them,
  // so neither may fall into a gap.
  const certain = ['object_id', 'object_no', 'object_name', 'maintainer_id', 'create_time', 'modify_time'];
  const customer = withGaps(index, record, ...certain);
  interested_customers.push(customer);
  return customer;
}

/** Adds the history of a customer: leads, follow-ups and a contract. */
function seedDealings(company: Company, customer: Row, index: number): void {
  const { tables, staff } = company;
  // The states repeat every eight customers: 5 has bought, 6 is lost, 7 has no dealings at all,
  // and the others have an open lead.
  const state = index % 8;
  if (state === 7) return;
  const object_id = customer['object_id'];
  // Undefined for a customer without a maintainer. The lead and the finished follow-up then go to
  // the first member of staff, and no further follow-up is planned.
  const maintainer = staff.find(({ extend }) => extend.userId === customer['maintainer_id']);
  const isWon = state === 5;
  const isLost = state === 6;
  // Forty is a multiple of eight, so this meets only lost customers, one in five of them.
  if (index % 40 === 6) customer['is_loss_doubted'] = true;
  // Takes position 0, 2 or 4 of the catalogue, so at least five models must be seeded by now.
  const model = modelWanted(company, index);
  // This record stays complete, and only the copy in the table gets gaps. The follow-ups below
  // take their levels and `visitor_no` from here.
  const lead = {
    visitor_no: `x${1000 + index}`,
    visitor_id: object_id,
    // These divisors give each salesperson customers of every level, with every chance of success.
    intent_level: pick(intentLevels, index + Math.floor(index / 6)),
    visitor_level: pick(crmBaseData.visitorLevel!, Math.floor(index / 7)),
    vehicle_vno: model['vehicle_vno'],
    vno_id: String(model['self_id']),
    short_name_vno: model['vehicle_name'],
    vehicle_color: pick(['中国红', '宝石蓝', '白色'], index),
    purpose_quantity: (index % 5) + 1,
    visit_time: onDay(-(index % 60)),
    create_time: onDay(-(index % 60)),
    visit_result: isWon ? 10 : isLost ? 20 : null,
    finish_date: isLost ? onDay(-(index % 20)) : null,
    buy_type: Number(pick(Object.values(crmBaseData.buyType!), index)),
    plan_purchase_time: onDay((index % 50) + 1),
    horsepower: '500至560马力',
    subject_matter: pick(crmBaseData.subjectMatter!, index).data,
    transport_routes: '徐州至连云港',
    distance: pick(crmBaseData.distance!, index),
    vehicle_price: 386_000,
    remark: '现有车辆年底到期，想置换同级别牵引车。',
    vehicle_strain: model['vehicle_strain'],
    vehicle_kind: model['vehicle_kind'],
    reason: isLost ? pick(crmBaseData.reason!, index) : null,
  };
  const { userId: seller_id, userName: seller } = (maintainer ?? staff[0]).extend;
  tables.presell_visitors.push({
    ...withGaps(index, lead, 'visitor_no', 'visitor_id', 'create_time', 'visit_result', 'finish_date'),
    seller_id,
    seller,
    user_name: seller,
  });

  const keepFollowUp = (followUp: Row) =>
    tables.presell_visitors_back.push(completeFollowUp(followUp, company, maintainer ?? staff[0]));
  // Index 4 gives -1200; index 5 moves to position 6 % 5 = 1 and gives -12.
  const doneOn = -pick([2, 12, 100, 200, 1200], index + Math.floor(index / 5));
  const done = {
    back_id: `b${1000 + index}`,
    object_id,
    real_back_time: onDay(doneOn),
    plan_back_time: onDay(doneOn - (index % 4)),
    back_way: pick(['电话', '上门', '微信'], index),
    back_content: '客户正在比较价格，约定下周到店看车。',
    back_purpose: '线索跟进',
    visitor_no: lead.visitor_no,
    before_back_intent_level: 'B',
    back_intent_level: lead.intent_level,
    before_back_visitor_level: lead.visitor_level,
    back_visitor_level: lead.visitor_level,
  };
  // Of every twenty customers, number 12 gets a normal result and number 13 an abnormal one.
  // Positions 0 to 11 are undefined and 14 to 19 lie beyond the list, so those follow-ups stay
  // unchecked.
  const result = [...Array(12), '正常', '异常'][index % 20];
  if (result)
    Object.assign(done, {
      check_status: '已检查',
      check_result: result,
      check_time: onDay(Math.min(doneOn + 1, 0)),
    });
  keepFollowUp(withGaps(index, done, 'back_id', 'object_id', 'real_back_time', 'visitor_no'));
  if (isWon) {
    seedPurchase(company, customer, index, lead.visitor_no);
  } else if (maintainer) {
    // Without a `real_back_time` the follow-up is still open. Lost customers get one as well, and
    // where `index % 5` is 3 it was due two days ago.
    keepFollowUp({
      back_id: `p${1000 + index}`,
      object_id,
      real_back_time: null,
      plan_back_time: onDay(pick([0, 1, 3, -2, 8], index)),
      back_way: null,
      back_content: null,
      back_purpose: '线索跟进',
      is_continue_back: true,
      visitor_no: lead.visitor_no,
      before_back_intent_level: lead.intent_level,
      before_back_visitor_level: lead.visitor_level,
    });
  }
  // Customers with a contract are counterparties, and so are a few without one.
  if (isWon || index % 16 === 4) tables.related_objects.push(toCounterparty(customer));
}

/** Vehicles that the customer of a lead has bought recently. The third vehicle of a contract isn't delivered yet. */
export function seedPurchase(company: Company, customer: Row, index: number, visitor_no: string): void {
  const quantity = (index % 3) + 1;
  // Won customers come at every eighth index, so dividing by eight moves each to the next entry.
  // Index 13 gives delivery on day -2, signing on day -8 and two vehicles.
  const deliveredOn = -pick([1, 2, 5, 9, 20], Math.floor(index / 8));
  addSale(company, {
    customer,
    seller: company.tables.users.find((user) => user['user_id'] === customer['maintainer_id']),
    // The model can be missing in real contracts too.
    model: index % 40 === 37 ? undefined : modelWanted(company, index),
    quantity,
    pending: quantity === 3 ? 1 : 0,
    signedOn: deliveredOn - 6,
    deliveredOn,
    paid: pick([0, 1, 0.5], index),
    contract: { visitor_no, buy_type: pick([5, 10, 20], index) },
  });
}

/** One of the three most wanted models. */
const modelWanted = ({ tables }: Company, index: number): Row => tables.vehicle_models[(index % 3) * 2];

export function seedRelatedObjects({ tables }: Company): void {
  const banks = ['中国工商银行徐州铜山支行', null, '中国建设银行济宁梁山支行', '江苏银行徐州分行营业部'];
  // Every fourth row has no bank, and `&&` passes that null on to the account number, so the two
  // are present or missing together.
  tables.related_objects = Array.from({ length: 34 }, (_, index) => {
    const account_bank = pick(banks, index);
    return {
      object_id: `r${100 + index}`,
      object_no: `WL${100 + index}`,
      object_name: `${pick(places, index)[1].replace('市', '')}${pick(['鑫达', '恒通', '华泰'], index)}${pick(['保险代理', '汽车改装', '物资贸易'], index)}有限公司`,
      mobile: index % 7 === 5 ? null : mobile(5000 + index),
      account_bank,
      account_no: account_bank && `62220${String(100_000_000 + index * 7_654_321)}`,
    };
  });
}
