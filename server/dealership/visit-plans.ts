/*
 * Lists the visits to a customer, plans new ones and records how they went, all as rows of the
 * follow-up table. Before anything is changed, `findOwnCustomer` makes sure that the user may see
 * the customer. Both changes end with `followNextPlan`, which has to come after the table holds
 * the new state. Answers pass through `toPlan`, which adds the customer's columns.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company } from './company';
import { customerRows, mayBeSeenBy } from './customers';
import { Refusal, type Call, type Endpoint } from './endpoint';
import { findCustomer } from './find-customer';
import { keepFile, pictureAddresses } from './files';
import { completeFollowUp, newFollowUp, takesChange } from './follow-ups';
import { readRecord, textOf } from './json';
import { followNextPlan, toCamelCase } from './leads';
import { colleagueNames } from './maintainers';
import type { Row } from './tables';
import { now, readTime } from './times';

/** Visit plans are follow-ups whose columns have other names. */
function toPlan(company: Company, followUp: Row): Row {
  const customer = findCustomer(company, followUp['object_id']);
  // `back_id` is also given under its stored name, beside the renamed columns. It identifies the
  // visit when its report is sent as `backId`.
  return {
    ...toCamelCase(followUp),
    back_id: followUp['back_id'],
    customerId: followUp['object_id'],
    visitorName: customer['object_name'],
    visitorMobile: customer['mobile'],
    visitorAddress: customer['address'],
    pics: pictureAddresses(company, followUp['img_urls']),
  };
}

/**
 * The id comes from the request by default. `updateVisit` passes the one from the follow-up
 * instead, so that the right is checked for the customer whose row will change.
 */
function findOwnCustomer({ company, params, user }: Call, id: unknown = params.get('customerId')): Row {
  const [customer] = customerRows(company, [findCustomer(company, id)]);
  if (!mayBeSeenBy(user)(customer)) throw new Refusal('您没有此权限');
  return customer;
}

/**
 * The id is taken from the customer's row and not from the parameter, so the strict comparison is
 * between stored values.
 */
function visits(call: Call): Row[] {
  const { object_id } = findOwnCustomer(call);
  return call.company.tables.presell_visitors_back
    .filter((followUp) => followUp['object_id'] === object_id)
    .map((followUp) => toPlan(call.company, followUp));
}

function addVisit(call: Call): Row {
  const { company, params, user } = call;
  const { presell_visitors_back } = company.tables;
  const sent = readRecord(params.get('jsonData'));
  // `readTime` gives undefined for a day that doesn't exist, such as 2023-02-30. It becomes null
  // here and is refused below like a missing time. The purpose may stay empty.
  const plan: Row = {
    object_id: findOwnCustomer(call)['object_id'],
    plan_back_time: readTime(textOf(sent, 'planBackTime')) ?? null,
    back_way: textOf(sent, 'backWay') || null,
    back_purpose: textOf(sent, 'backPurpose') || null,
  };
  if (!plan['plan_back_time'] || !plan['back_way']) throw new Refusal('请填写计划跟进时间和跟进方式');
  const followUp = newFollowUp({ ...plan, is_continue_back: true }, company, user!);
  // The new row goes to the front, and must be in the table before `followNextPlan` is given the
  // tables.
  presell_visitors_back.unshift(followUp);
  followNextPlan(company.tables, plan['object_id']);
  return toPlan(company, followUp);
}

async function updateVisit(call: Call): Promise<void> {
  const { company, params, user } = call;
  const followUp = company.tables.presell_visitors_back.find(
    (row) => row['back_id'] === params.get('backId'),
  );
  if (!followUp) throw new Refusal('没有找到该跟进');
  findOwnCustomer(call, followUp['object_id']);
  const sent = readRecord(params.get('jsonData'));
  const real_back_time = readTime(textOf(sent, 'realBackTime'));
  // A time that can't be read is refused in the same way as one that wasn't sent.
  if (!real_back_time || !textOf(sent, 'backContent')) throw new Refusal('请填写实际跟进时间和跟进详情');
  takesChange({ real_back_time }, followUp);
  const backer = user!.extend.userName;
  // A report without a stored name is ascribed to the owner of the follow-up.
  const reporter = followUp['backer'] || colleagueNames(company.tables)(String(followUp['owner_id']));
  // The first report passes, since there is no real time yet. Later the same colleague may correct
  // his report, but somebody else's is refused and the stored one stays.
  if (followUp['real_back_time'] && reporter !== backer)
    throw new Refusal(`${reporter ?? '其他同事'}已汇报该次跟进，您填写的内容未保存`);
  // The pictures are kept before the row is touched, so a refused address leaves the follow-up as
  // it was. A coordinate that is missing, unreadable or 0 is stored as null.
  const change = {
    backer,
    real_back_time,
    back_content: textOf(sent, 'backContent'),
    address: textOf(sent, 'address') || null,
    longitude: Number(sent['longitude']) || null,
    latitude: Number(sent['latitude']) || null,
    img_urls: await keepPictures(company, textOf(sent, 'pics'), followUp),
  };
  // `modify_time` comes last, so it wins over whatever the completed row holds.
  Object.assign(followUp, completeFollowUp({ ...followUp, ...change }, company, user!), {
    modify_time: now(),
  });
  followNextPlan(company.tables, followUp['object_id']);
}

/**
 * Gives the stored names of pictures. Clients send their addresses: those that the follow-up has already, and new ones
 * in the cloud storage.
 */
async function keepPictures(company: Company, pics: string, { img_urls }: Row): Promise<string> {
  const known = String(img_urls ?? '').split(';');
  const names: string[] = [];
  // The sent list replaces the stored one, in the order sent. Pictures that it leaves out are
  // dropped from the follow-up, and an empty text drops all of them.
  for (const address of pics.split(',').filter((address) => address)) {
    const name = known.find((name) => pictureAddresses(company, name) === address);
    const picture = company.avatars.get(address);
    // An address must belong to this follow-up or be found in `company.avatars`. A picture that
    // the follow-up already has keeps its name and isn't stored a second time.
    if (!name && !picture) throw new Refusal('照片地址无效');
    names.push(name ?? (await keepFile(company, picture!)));
  }
  return names.join(';');
}

export const visitPlanEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Crm.Visits, answer: visits },
  { path: ApiEndpoints.Crm.AddVisit, answer: addVisit },
  { path: ApiEndpoints.Crm.UpdateVisit, answer: updateVisit },
];
