import { ApprovalStatusLabels } from '../approval/approval-status';
import { withoutEmpty, type Condition } from '../server/conditions';
import type { Parameters } from '../server/wire';
import { dateRange, withTimes, type DatePreset } from '../time/date-range';
import { daysSince } from './contract-actions';

/** A contract as lists show it. */
export interface ContractListRow {
  contractNo: string;
  status?: string;
  /** "2" once all vehicles are delivered. */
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

/** How many vehicles all found contracts have together. */
export interface ContractTotals {
  contract_quantity?: number;
  allotted_quantity?: number;
  arrived_quantity?: number;
}

/** The conditions of a search for contracts. Some of them only the form needs, and they aren't sent. */
export interface ContractListFilter extends Condition {
  status?: string | null;
  user_id?: string;
  user_name?: string;
  /** Everybody's contracts: `user_id` is ignored then. */
  isAll?: boolean;
  contractStatus__in?: string | null;
  /** The periods by which the days were chosen, such as "本周". */
  selectCreate?: string;
  selectPlanFinish?: string;
  createTime__gte?: string | null;
  createTime__lte?: string | null;
  planFinishTime__gte?: string | null;
  planFinishTime__lte?: string | null;
  chooseVin?: 'null' | 'true' | 'false' | '';
  vehicleVin?: string;
  /** The parameter that stands for nothing paid, all paid or partly paid. */
  receiveMoneyType?: 'receiveMoney' | 'remainMoney__lte' | 'remainMoney__gt' | '';
  /** Whether all vehicles of the contract have been found. */
  supply?: 'true' | 'false' | '';
}

export interface ContractQuestion {
  filter: ContractListFilter;
  keyword: string;
  orderBy: string;
  /** Whether the user has set a filter. Until then, revoked and voided contracts are left out. */
  isFilter: boolean;
}

/** Offered for the days of creation and of delivery, beside a first and a last day of the user's own. */
export const contractPeriods = ['本周', '本月', '本季'] satisfies DatePreset[];

/** Works out the days of the chosen periods anew: a filter may have been chosen last week. */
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

/** The parameters of both requests: for the contracts, and for their totals. */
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

/**
 * Whether the user has narrowed the list down, other than by status. Seeing only his own contracts is no search if he
 * may see no others.
 */
export function isSearch({ filter, keyword }: ContractQuestion, seesAll: boolean): boolean {
  const others = { ...filter, status: null, isAll: filter.isAll || !seesAll };
  const question = { filter: others, keyword, orderBy: '', isFilter: true };
  const { jsonData, chooseVin = 'null', vehicleVin, match } = contractParameters(question, 1);
  return jsonData !== '{}' || chooseVin !== 'null' || !!(keyword || vehicleVin || match);
}

/** Servers may send revoked and voided contracts though they weren't asked for. */
export function withoutClosed(
  rows: readonly ContractListRow[],
  question: ContractQuestion,
): readonly ContractListRow[] {
  if (question.isFilter || question.filter.status) return rows;
  return rows.filter(({ status }) => !(Number(status) >= firstClosedStatus));
}

export function contractStatusLabel(status: string | undefined): string {
  // Contracts that were never submitted may have the status 0.
  return { ...ApprovalStatusLabels, 0: '制单中' }[Number(status)] ?? '';
}

export function deliveryCountdown(
  { contractStatus, planFinishTime }: ContractListRow,
  now = Date.now(),
): string {
  if (Number(contractStatus) === 2 || !planFinishTime) return '';
  const days = daysSince(planFinishTime, now);
  return days > 0 ? `, 逾期交车${days}天` : `, 距离交车${Math.abs(days) || 1}天`;
}
