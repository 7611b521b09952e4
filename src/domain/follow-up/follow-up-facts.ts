/*
 * Turns a follow-up of a customer or a lead into an ordered list of labelled facts. In both
 * functions a filled `realBackTime` is what makes it done: only then do the actual day, the report
 * and the address, if there is one, join the list. Empty texts such as purpose and way get a
 * placeholder, while an empty address is left out altogether.
 */
import type { Fact } from '../text/fact';
import type { CustomerVisitPlan } from './customer-plan';
import type { ClueBack } from './lead-follow-up';

const none = '暂未填写';
/**
 * Keeps the ten characters of "2026-03-05" and drops a time behind them; null gives undefined.
 */
const day = (time?: string | null) => time?.slice(0, 10);

/** A follow-up of a customer: its plan, or its result once it is done. */
export function visitFacts(plan: CustomerVisitPlan): Fact[] {
  const { visitorMobile: mobile, realBackTime, address } = plan;
  const facts: Fact[] = [
    { label: '客户名称', value: plan.visitorName, isWide: true, opens: 'customer' },
    { label: '联系电话', value: mobile, mobile, isWide: true },
    { label: '计划跟进日期', value: day(plan.planBackTime) },
    ...(realBackTime ? [{ label: '实际跟进日期', value: day(realBackTime) }] : []),
    { label: '跟进目的', value: plan.backPurpose || none },
    { label: '跟进方式', value: plan.backWay || none },
  ];
  if (!realBackTime) return facts;
  return [
    ...facts,
    { label: '跟进详情', value: plan.backContent || none, isWide: true },
    ...(address ? [{ label: '地址', value: address, isWide: true }] : []),
  ];
}

/** The same for a follow-up of a lead. */
export function leadFollowUpFacts(back: ClueBack): Fact[] {
  const isDone = !!back.realBackTime;
  // An open follow-up prefers `visitorPhone` and takes `visitorMobile` when that is empty; a
  // finished one reads `visitorMobile` alone.
  const mobile = isDone ? back.visitorMobile : back.visitorPhone || back.visitorMobile;
  const level = (before?: string | null, after?: string | null) => {
    if (!isDone) return before || after || '未知';
    // A finished follow-up shows the change: "A" and then "B" read "A → B", and a missing first
    // level reads "未知 → B". Without a level afterwards only the first is left, with no arrow.
    return [before || '未知', after].filter((text) => text).join(' → ');
  };
  const call: Fact = { label: '联系电话', value: mobile, mobile, isWide: isDone };
  const content: Fact[] = [{ label: '跟进详情', value: back.backContent || none, isWide: true }];
  const address: Fact[] = back.address ? [{ label: '地址', value: back.address, isWide: true }] : [];
  return [
    { label: '客户名称', value: back.visitorName, isWide: true, opens: 'customer' },
    call,
    { label: '计划跟进日期', value: day(back.planBackTime) },
    ...(isDone ? [{ label: '实际跟进日期', value: day(back.realBackTime) }] : []),
    { label: '成交概率', value: level(back.beforeBackVisitorLevel, back.backVisitorLevel) },
    { label: '意向级别', value: level(back.beforeBackIntentLevel, back.backIntentLevel), opens: 'lead' },
    { label: '跟进目的', value: back.backPurpose || none },
    { label: '跟进方式', value: back.backWay || none },
    ...(isDone ? content : []),
    { label: '备注', value: back.remark || none, isWide: true },
    ...(isDone ? address : []),
  ];
}
