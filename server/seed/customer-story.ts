import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Company } from '../dealership/company';
import { toCounterparty } from '../dealership/counterparties';
import { completeFollowUp } from '../dealership/follow-ups';
import type { Row } from '../dealership/tables';
import { daysFromNow } from '../dealership/times';
import { seedPurchase } from './sales';

/** One customer with records of every kind, for the pages that show them, and some customers of other colleagues. */
export function seedCustomerStory(company: Company): void {
  const { tables, staff } = company;
  const customers = tables.interested_customers;
  const customer = customers[3];
  const object_id = customer['object_id'];
  Object.assign(customer, {
    area: '梁山县',
    // `address` is the typed text, which may contain blanks, then a blank and the located address.
    address: '幸福路 12号院 人民北路 8号',
    location_address: '人民北路 8号',
    introducer_id: customers[1]['object_id'],
    introducer_no: customers[1]['object_no'],
    introducer_name: customers[1]['object_name'],
  });
  seedPurchase(company, customer, 3, 'x10');
  tables.related_objects.push(toCounterparty(customer));

  const results = { 成交: 10, 战败: 20, 终止: 50 };
  for (const [index, [remark, visit_result]] of Object.entries(results).entries()) {
    tables.presell_visitors.push({
      ...tables.presell_visitors.find((lead) => lead['visitor_id'] === object_id),
      visitor_no: `x${visit_result}`,
      visit_result,
      remark,
      visit_time: daysFromNow(-90 - index * 30, '09:00:00'),
      create_time: daysFromNow(-90 - index * 30, '09:00:00'),
      finish_date: visit_result === 20 ? daysFromNow(-100, '09:00:00') : null,
    });
  }

  const picture = '20260301093000000_现场.png';
  company.files.set(picture, {
    name: picture,
    type: 'image/png',
    bytes: readFileSync(join(import.meta.dirname, '../../public/assets/imgs/logo.png')),
    modified: daysFromNow(-40),
  });
  const followUps: Row[] = [
    {
      back_id: 'b-checked',
      real_back_time: daysFromNow(-40, '09:30:00'),
      back_way: '上门',
      back_content: '到客户车队看车况，两台牵引车里程已超过八十万公里，计划年内更换。',
      img_urls: picture,
      check_status: '已检查',
      check_result: '正常',
      check_time: daysFromNow(-39, '17:00:00'),
    },
    {
      back_id: 'b-visited',
      real_back_time: daysFromNow(-12, '15:20:00'),
      back_way: '到店',
      back_content: '客户试驾后比较满意，等贷款方案。',
      address: '山东省济宁市梁山县人民北路 8号',
    },
    { back_id: 'b-planned', plan_back_time: daysFromNow(6, '00:00:00'), is_continue_back: true },
  ];
  tables.presell_visitors_back.push(
    ...followUps.map((followUp) =>
      completeFollowUp({ object_id, back_purpose: '线索跟进', ...followUp }, company, staff[0]),
    ),
  );

  tables.quotations.push({
    customer_id: object_id,
    create_time: daysFromNow(-20, '11:00:00'),
    vehicle_sales_code: 'YH-4250560-A',
    first_pay_tot: 386000,
    first_loan_amount: 116000,
    month_pay: 12800,
    period_number: 24,
  });
  const thisYear = new Date().getFullYear();
  tables.customer_retain_vehicle_overview.push(
    ...['远航 560 牵引车', '山岳 430 自卸车', '城际 220 载货车'].map((vehicle_name, index) => ({
      self_id: `v${100 + index}`,
      customer_id: object_id,
      vehicle_name,
      vehicle_count: 3 - index,
      vehicle_age: index * 3 + 1,
      vehicle_purchase_year: thisYear - index * 3,
      is_our_purchase: index === 0,
      is_zel_vehicle: index < 2,
    })),
  );

  customers[5]['maintainer_id'] = '13,3';
  customers[11]['maintainer_id'] = '13';
  seedGroups(company, [customer, customers[9], customers[12]]);
}

function seedGroups({ tables }: Company, members: Row[]): void {
  const group = {
    customer_group_id: 'q1',
    customer_group_no: 'Q001',
    customer_group_name: '梁山砂石运输群',
    province: '山东省',
    city: '济宁市',
    area: '梁山县',
    address: '人民北路 8号',
    leader_influence: '货源分配',
    subject_matter: '砂石',
    profit_model: '自有货源',
    strain: '山岳',
    market_segment: '工程运输',
    vehicle_sum: 86,
    zel_vehicle_sum: 31,
    vehicle_sum_year: 12,
    zel_vehicle_sum_year: 5,
    customer_relations: '长期合作',
    creator: '李敏',
    create_time: daysFromNow(-300, '10:20:00'),
  };
  tables.base_customer_groups.push(group, {
    customer_group_id: 'q2',
    customer_group_no: 'Q002',
    customer_group_name: '徐州煤炭运输群',
  });
  members.forEach((member, index) => {
    const { customer_group_id, customer_group_name } = group;
    Object.assign(member, { customer_group_id, customer_group_name, is_leader: index === 0 });
  });
}
