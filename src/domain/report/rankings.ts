import { groupDigits } from '../number/amounts';
import type { SelectOption } from '../select/select-columns';
import { ApiEndpoints } from '../server/api-endpoints';
import { dateRange, type DatePreset } from '../time/date-range';
import { exactPercent, sharePercent, type RankRow } from './ranks';

/** The user's choices. Each ranking offers some of these. */
export interface RankingQuestion {
  stationId?: string;
  reportCountType?: string;
  reportType?: string;
  mode?: string;
  date?: DatePreset;
  /** The shown figure. It is a column of the rows and isn't sent to the server. */
  displayKey?: string;
}

/** A column by which the rows can be ranked. */
export interface Figure {
  label: string;
  value: string;
  isPercent?: boolean;
}

export interface RankMenu {
  key: keyof RankingQuestion;
  title: string;
  options: SelectOption[];
}

/** What the rows stand for: a seller, a company … */
interface Target {
  label: string;
  value: string;
  /** The columns that may hold a row's name. The first filled one is shown. */
  names: readonly string[];
  /** The column with the id by which the server is asked for a single one. */
  id?: string;
}

export interface Ranking {
  title: string;
  endpoint: string;
  /** The menus that follow the one for stations. */
  menus: readonly RankMenu[];
  start: RankingQuestion;
  targets: readonly Target[];
  figures: readonly Figure[];
  /** The choice that names the shown figure. The rows hold all figures, so choosing another one needs no request. */
  figureKey: 'displayKey' | 'reportCountType';
  /** The title above the rows, if it isn't the name of the figure. */
  cardTitle?: string;
  formatTotal: (total: number) => string;
}

const { BusinessPermeate, CustomerValue, SalesAndGoal } = ApiEndpoints.Office.Report.Sales;

const periods: RankMenu = {
  key: 'date',
  title: '时间',
  options: [
    { label: '近3年', value: '三年前' },
    { label: '近1年', value: '一年前' },
    { label: '近半年', value: '半年前' },
    { label: '近3月', value: '三个月前' },
    { label: '近1月', value: '一个月前' },
  ] satisfies { label: string; value: DatePreset }[],
};

const salesTargets: Target[] = [
  { label: '公司', value: 'company', names: ['station_name'], id: 'station_id' },
  { label: '销售员', value: 'seller', names: ['seller'], id: 'seller_id' },
  { label: '部门', value: 'department', names: ['department_name'], id: 'department_name' },
  { label: '销售网点', value: 'locus', names: ['delivery_locus'], id: 'delivery_locus' },
  { label: '销售模式', value: 'mode', names: ['sale_mode_display'], id: 'sale_mode_meaning' },
  { label: '品系', value: 'strain', names: ['vehicle_strain'], id: 'vehicle_strain' },
  { label: '车型', value: 'vno', names: ['short_name', 'vehicle_vno'], id: 'vehicle_vno' },
];
const salesVolumes: Figure[] = [
  { label: '本日', value: 'sales_volume_day' },
  { label: '本月', value: 'sales_volume_month' },
  { label: '本年', value: 'sales_volume_year' },
];

export const salesRanking: Ranking = {
  title: '销量报表',
  endpoint: SalesAndGoal,
  menus: [
    {
      key: 'reportCountType',
      title: '计数方式',
      options: [
        { label: '订购数', value: 'order' },
        { label: '出库数', value: 'export' },
      ],
    },
    { key: 'reportType', title: '统计标的', options: salesTargets },
    { key: 'displayKey', title: '日期', options: salesVolumes },
  ],
  start: { reportCountType: 'order', reportType: 'seller', displayKey: 'sales_volume_year' },
  targets: salesTargets,
  figures: salesVolumes,
  figureKey: 'displayKey',
  cardTitle: '销售排名',
  formatTotal: String,
};

const peripheryTargets: Target[] = [
  { label: '公司', value: 'company', names: ['station_name'] },
  { label: '销售员', value: 'seller', names: ['seller'] },
  { label: '部门', value: 'department', names: ['sale_department_name'] },
  { label: '销售网点', value: 'locus', names: ['delivery_locus'] },
  { label: '品系', value: 'strain', names: ['vehicle_strain'] },
  { label: '客户', value: 'customer_name', names: ['customer_name'] },
  { label: '客户行业', value: 'customer_profession', names: ['customer_profession'] },
  { label: '客户区域', value: 'customer_area', names: ['customer_area'] },
];

export const peripheryRanking: Ranking = {
  title: '水平事业渗透',
  endpoint: BusinessPermeate,
  menus: [
    { key: 'reportType', title: '统计标的', options: peripheryTargets },
    {
      key: 'mode',
      title: '计数方式',
      options: [
        { label: '直销', value: '直销' },
        { label: '分销', value: '分销' },
      ],
    },
    periods,
  ],
  start: { reportType: 'locus', mode: '直销', date: '一年前', displayKey: 'affiliated_scale' },
  targets: peripheryTargets,
  figures: [
    { label: '销量', value: 'vehicle_sale_count' },
    { label: '消贷渗透率', value: 'vehicle_loan_scale', isPercent: true },
    { label: '保险渗透率', value: 'insurance_scale', isPercent: true },
    { label: '挂靠渗透率', value: 'affiliated_scale', isPercent: true },
  ],
  figureKey: 'displayKey',
  formatTotal: (total) => groupDigits(total, 3, 0),
};

const customerCounts: Figure[] = [
  { label: '购车数量', value: 'vehicle_count' },
  { label: '转介绍购车数量', value: 'introducer_vehicle_count' },
  { label: '保险台数', value: 'insurance_count' },
  { label: '消贷台数', value: 'vehicle_loan_count' },
  { label: '挂靠台数', value: 'affiliated_count' },
];

export const customerRanking: Ranking = {
  title: '客户价值',
  endpoint: CustomerValue,
  menus: [{ key: 'reportCountType', title: '计数方式', options: customerCounts }, periods],
  start: { reportCountType: 'vehicle_count', date: '一年前' },
  targets: [{ label: '客户', value: 'customer', names: ['customer_name'] }],
  figures: customerCounts,
  figureKey: 'reportCountType',
  formatTotal: String,
};

export function targetOf({ targets }: Ranking, { reportType }: RankingQuestion): Target {
  return targets.find(({ value }) => value === reportType) ?? targets[0];
}

export function figureOf({ figures, figureKey }: Ranking, question: RankingQuestion): Figure {
  return figures.find(({ value }) => value === question[figureKey]) ?? figures[0];
}

/** The choices that are sent to the server. */
export function rankingQuery({ reportCountType, reportType, mode, date, stationId }: RankingQuestion) {
  return { reportCountType, reportType, mode, startDate: date && dateRange(date)[0], stationId };
}

/** What the server needs to know for the trend of one seller, company … */
export interface TrendFilter {
  reportCountType?: string;
  reportType?: string;
  targetId?: RankRow[string];
  stationId?: string;
}

export function trendFilter(row: RankRow, question: RankingQuestion): TrendFilter {
  const { reportCountType, reportType, stationId } = question;
  const { id } = targetOf(salesRanking, question);
  return { reportCountType, reportType, targetId: (id && row[id]) || undefined, stationId };
}

export function figureText(row: RankRow, { value, isPercent }: Figure): string {
  return isPercent ? sharePercent(row[value]) : String(row[value] || 0);
}

/** The details of one row of the sales ranking. There are more of them for a seller. */
export function salesLines(reportType: string, row: RankRow): { label: string; value: RankRow[string] }[] {
  const lines = [
    { label: '站点名称', value: row['station_name'] },
    { label: '月销量', value: row['sales_volume_month'] },
    { label: '年目标', value: row['target_year'] },
    { label: '年销量', value: row['sales_volume_year'] },
    { label: '年销量贡献率', value: exactPercent(row['contribution_rate']) },
    { label: '年目标完成率', value: exactPercent(row['completion_rate']) },
    { label: '年销售排名', value: row['ranking_year'] },
  ];
  if (reportType !== 'seller') return lines;
  return [
    ...lines,
    { label: '管理客户数', value: row['customer_quantity'] },
    { label: '意向车辆数', value: row['intention_vehicle_quantity'] },
  ];
}
