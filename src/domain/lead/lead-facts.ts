/*
 * Turns a lead into labelled rows for display, in three groups: the customer and the state of the
 * lead, the wanted vehicle, and its use. Codes are looked up in the lists of the base data, times
 * are cut to their day, and placeholders stand in for missing values.
 */
import { clueServiceFlags, type CustomerBaseData } from '../customer/code-lists';
import { levelText } from '../customer/intent-level';
import { readAmount } from '../number/amounts';
import { codeOptions, labelOf } from '../select/options';
import { isGiven } from '../server/records';
import type { Fact } from '../text/fact';
import type { LeadRecord } from './lead-record';
import { leadResultText } from './lead-result';
import { isSet } from './lead-row';

const none = '暂未填写';
/**
 * `isSet` decides what counts as missing, not whether the value is truthy. `otherwise` replaces
 * the usual placeholder.
 */
const or = (value: unknown, otherwise = none) => (isSet(value) ? String(value) : otherwise);
/**
 * Cuts "2026-07-10 09:30:00" to "2026-07-10". A missing time gives undefined and "" stays "", so
 * callers add `|| none`.
 */
const day = (time?: string | null) => time?.slice(0, 10);

/** The customer and the state of the lead. */
export function leadFacts(lead: LeadRecord, baseData: CustomerBaseData = {}): Fact[] {
  // An empty `visitorPhone` falls through to `visitorMobile`. The number also goes into the row's
  // own `mobile`, apart from `value`, which may hold the placeholder "暂无" instead.
  const mobile = lead.visitorPhone || lead.visitorMobile;
  // The name is passed on without a placeholder. A result without a text reads as "跟进中".
  return [
    { label: '客户名称', value: lead.visitorName, isWide: true, opens: 'customer' },
    { label: '联系电话', value: mobile || '暂无', isWide: true, mobile },
    { label: '线索日期', value: day(lead.visitTime) || none },
    { label: '线索状态', value: leadResultText(lead.visitResult) || '跟进中' },
    { label: '意向级别', value: levelText(lead.intentLevel) || '暂无等级' },
    { label: '成交概率', value: or(lead.visitorLevel) },
    { label: '意向来源', value: or(lead.knowWay) },
    { label: '接洽地点', value: labelOf(codeOptions(baseData.visitAddr), lead.visitAddr) || none },
    { label: '销售员', value: or(lead.seller) },
    { label: '销售网点', value: or(lead.deliveryLocus) },
    { label: '洽谈信息', value: or(lead.firstTalkComment), isWide: true },
  ];
}

/** The vehicle that the customer wants. */
export function vehicleFacts(lead: LeadRecord, baseData: CustomerBaseData = {}): Fact[] {
  // Names the services whose flags are given, in the order of the list. If there are none, the
  // joined text is empty and the row shows the placeholder.
  const services = clueServiceFlags.filter(({ key }) => isGiven(lead[key])).map(({ name }) => name);
  // `readAmount` also receives the placeholder when there is no price; `isMoney` is false then and
  // tells the two cases apart.
  return [
    { label: '意向车型', value: or(lead.shortNameVno || lead.vehicleVno) },
    { label: '预计购车日期', value: day(lead.planPurchaseTime) || none },
    { label: '车辆名称', value: or(lead.vehicleName) },
    { label: '品系', value: or(lead.vehicleStrain) },
    { label: '意向台数', value: or(lead.purposeQuantity) },
    { label: '意向价格', value: readAmount(or(lead.vehiclePrice)), isMoney: isSet(lead.vehiclePrice) },
    { label: '购车方式', value: labelOf(codeOptions(baseData.buyType), lead.buyType) || none },
    { label: '意向颜色', value: or(lead.vehicleColor) },
    { label: '备注', value: or(lead.remark), isWide: true },
    { label: '其他需求', value: services.join(',') || none, isWide: true },
  ];
}

/** What the vehicle will be used for. */
export function usageFacts(lead: LeadRecord): Fact[] {
  // Load, distance and route show "暂无" when they are missing, the first two rows the usual
  // placeholder.
  return [
    { label: '购车用途', value: or(lead.purchaseUse) },
    { label: '标的物', value: or(lead.subjectMatter) },
    { label: '载重', value: or(lead.factLoad, '暂无') },
    { label: '运输距离', value: or(lead.distance, '暂无') },
    { label: '运输路线', value: or(lead.transportRoutes, '暂无'), isWide: true },
  ];
}
