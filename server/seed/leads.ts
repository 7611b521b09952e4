import type { Company } from '../dealership/company';
import { followNextPlan } from '../dealership/leads';
import type { Row } from '../dealership/tables';
import { onDay } from './turns';

/** Earlier leads of the first salesperson's customers, and the rarer states of a lead. */
export function seedLeads({ tables, staff }: Company): void {
  const [{ extend }] = staff;
  const leadsOf = (customer: Row) =>
    tables.presell_visitors.filter((lead) => lead['visitor_id'] === customer['object_id']);
  for (const customer of tables.interested_customers) {
    const [lead, ...others] = leadsOf(customer);
    if (customer['maintainer_id'] !== extend.userId || !lead || others.length) continue;
    const visitor_no = `${lead['visitor_no']}-1`;
    const [visit_time, create_time] = [onDay(-500), onDay(-500)];
    tables.presell_visitors.push({
      ...lead,
      visitor_no,
      visit_result: 50,
      visit_time,
      create_time,
      finish_date: null,
    });
  }

  const change = (visitorNo: string, changes: Row) =>
    Object.assign(
      tables.presell_visitors.find((lead) => lead['visitor_no'] === visitorNo)!,
      changes,
    );
  // One lead that was put off (30), and a customer with two open leads.
  change('x1009-1', { visit_result: 30 });
  change('x1012-1', { visit_result: null });
  change('x1012', {
    visit_addr: 20,
    delivery_locus: '城东展厅',
    first_talk_comment: '客户从事煤炭运输，现有三台牵引车，\n计划年内再添两台。',
    try_drive_flag: true,
    service_flag: true,
  });

  // This lead has no planned follow-up, and its last follow-up has pictures.
  const done = tables.presell_visitors_back.find((back) => back['back_id'] === 'b1008')!;
  const pictures = '20260301093000000_现场.png';
  Object.assign(done, { img_urls: `${pictures};${pictures}`, address: '江苏省徐州市铜山区工业园9号' });

  for (const customer of tables.interested_customers) followNextPlan(tables, customer['object_id']);
}
