import { ApprovalStatusLabels } from '../approval/approval-status';
import { withoutEmpty, type Condition } from '../server/conditions';
import type { Parameters } from '../server/wire';
import { dateRange, withTimes, type DatePreset } from '../time/date-range';
import { daysSince } from './contract-actions';

/** A contract as lists show it. */
export interface ContractListRow {
  contractNo: string;
  status?: string;
  /** "2" once all is delivered. */
  contractStatus?: string;
  customerName?: string;
  buyTypeMeaning?: string;
  /** Its vehicles in one line. */
  vehicleGroupInfo?: string;
  vehiclePriceTotal?: string | number;
  arrivedQuantity?: number;
  contractQuantity?: number;
  planFinishTime?: string | null;
  seller?: string;
}

/** Vehicles of all contracts that a query finds. */
export interface ContractTotals {
  contract_quantity?: number;
  allotted_quantity?: number;
  arrived_quantity?: number;
}

/** What contracts are looked for by; some of it only forms know. */
export interface ContractListFilter extends Condition {
  status?: string | null;
  user_id?: string;
  user_name?: string;
  /** Everybody's contracts: then `user_id` doesn't count. */
  isAll?: boolean;
  contractStatus__in?: string | null;
  /** What the days were chosen by. */
  selectCreate?: string;
  selectPlanFinish?: string;
  createTime__gte?: string | null;
  createTime__lte?: string | null;
  planFinishTime__gte?: string | null;
  planFinishTime__lte?: string | null;
  chooseVin?: 'null' | 'true' | 'false' | '';
  vehicleVin?: string;
  /** Names the amount that has to be 0, or more. */
  receiveMoneyType?: 'receiveMoney' | 'remainMoney__lte' | 'remainMoney__gt' | '';
  /** Whether every vehicle is there. */
  supply?: 'true' | 'false' | '';
}

export interface ContractQuestion {
  filter: ContractListFilter;
  keyword: string;
  orderBy: string;
  /** Until the user has chosen anything, contracts that came to nothing are left out. */
  isFilter: boolean;
}

/** By which the days of creation and of delivery are chosen; else by themselves. */
export const contractPeriods = ['本周', '本月', '本季'] satisfies DatePreset[];

/** A period's days are those that it has now, whenever it was chosen. */
export function withPeriods(filter: ContractListFilter): ContractListFilter {
  const daysOf = (column: string, choice: string | undefined) => {
    const period = contractPeriods.find((name) => name === choice);
    if (!period) return {};
    const [first, last] = dateRange(period);
    return { [`${column}__gte`]: first, [`${column}__lte`]: last };
  };
  return {
    ...filter,
    ...daysOf('createTime', filter.selectCreate),
    ...daysOf('planFinishTime', filter.selectPlanFinish),
  };
}

const firstClosedStatus = 70;

function leavesOutClosed({ filter, isFilter }: ContractQuestion): boolean {
  return !isFilter && Number(filter.status ?? 0) < firstClosedStatus;
}

/** What the filter's form remembers for itself; the server has no such columns. */
const formOnly = { user_name: undefined, selectCreate: undefined, selectPlanFinish: undefined };

/** How the server is asked for contracts, and for their totals. */
export function contractParameters(question: ContractQuestion, pageNo: number): Parameters {
  const asked = withoutEmpty(withPeriods(question.filter)) as ContractListFilter;
  const { chooseVin, vehicleVin, supply, receiveMoneyType, isAll, user_id, ...columns } = asked;
  const condition = withTimes({
    ...columns,
    ...formOnly,
    status__lt: leavesOutClosed(question) ? String(firstClosedStatus) : undefined,
    user_id: isAll ? undefined : user_id,
  });
  return {
    jsonData: JSON.stringify({ ...condition, ...(receiveMoneyType && { [receiveMoneyType]: 0 }) }),
    keyword: question.keyword,
    pageNo,
    pageSize: '20',
    orderBy: question.orderBy,
    chooseVin,
    vehicleVin,
    match: supply,
  };
}

/** Whether more than the status narrows the contracts down. Who sees only their own always asks for these. */
export function isSearch({ filter, keyword }: ContractQuestion, seesAll: boolean): boolean {
  const others = { ...filter, status: null, isAll: filter.isAll || !seesAll };
  const question = { filter: others, keyword, orderBy: '', isFilter: true };
  const { jsonData, chooseVin = 'null', vehicleVin, match } = contractParameters(question, 1);
  return jsonData !== '{}' || chooseVin !== 'null' || !!(keyword || vehicleVin || match);
}

/** Also where the server sends them. */
export function withoutClosed(
  rows: readonly ContractListRow[],
  question: ContractQuestion,
): readonly ContractListRow[] {
  if (question.isFilter || question.filter.status) return rows;
  return rows.filter(({ status }) => !(Number(status) >= firstClosedStatus));
}

export function contractStatusLabel(status: string | undefined): string {
  // Contracts that were never submitted may stand at 0.
  return { ...ApprovalStatusLabels, 0: '制单中' }[Number(status)] ?? '';
}

/** How long the delivery is still to come, or overdue. */
export function deliveryCountdown(
  { contractStatus, planFinishTime }: ContractListRow,
  now = Date.now(),
): string {
  if (Number(contractStatus) === 2 || !planFinishTime) return '';
  const days = daysSince(planFinishTime, now);
  return days > 0 ? `, 逾期交车${days}天` : `, 距离交车${Math.abs(days) || 1}天`;
}
