import { groupDigits, roundTo, toNumber } from '../number/amounts';
import type { SelectOption } from '../select/select-columns';
import { ApiEndpoints } from '../server/api-endpoints';
import type { TableColumn } from '../table/table-column';
import { lastSecondOf } from '../time/days';

export type PartReportRow = Record<string, string | number | null | undefined>;

interface ReportColumn {
  title: string;
  key: string;
  /** Holds numbers, which the last row adds up. */
  needSummary?: boolean;
}

/** A report on parts or repairs. */
export interface PartReport {
  title: string;
  endpoint: string;
  columns: readonly ReportColumn[];
  /** Whether the report first shows the whole month instead of today. */
  isOfMonth?: boolean;
  /** A further choice, which is sent as `key`. Its first option is chosen at first. */
  choice?: { key: string; options: readonly { label: string; value: string }[] };
}

const { FixedReport, ProductionValueTrade, StockInReport, StockOutReport } = ApiEndpoints.Office.Report.Part;

export const partReports = {
  trend: {
    title: '产值走势',
    endpoint: ProductionValueTrade,
    isOfMonth: true,
    choice: {
      key: 'dateUnit',
      options: [
        { label: '每日', value: 'date' },
        { label: '每月', value: 'month' },
      ],
    },
    columns: [
      { title: '日期', key: 'balance_time' },
      { title: '产值', key: 'total_income', needSummary: true },
      { title: '台次', key: 'enter_count', needSummary: true },
    ],
  },
  out: {
    title: '配件出库',
    endpoint: StockOutReport,
    columns: [
      { title: '站点', key: 'station_name' },
      { title: '出库类型', key: 'pos_type_meaning' },
      { title: '收入', key: 'income', needSummary: true },
      { title: '成本', key: 'cost', needSummary: true },
      { title: '利润', key: 'profit', needSummary: true },
    ],
  },
  in: {
    title: '配件入库',
    endpoint: StockInReport,
    columns: [
      { title: '站点', key: 'station_name' },
      { title: '入库类型', key: 'pis_type_meaning' },
      { title: '入库金额', key: 'income', needSummary: true },
      { title: '频次', key: 'frequency', needSummary: true },
      { title: '种类', key: 'description', needSummary: true },
    ],
  },
  fix: {
    title: '维修日报',
    endpoint: FixedReport,
    choice: {
      key: 'dateType',
      options: [
        { label: '结算', value: 'check' },
        { label: '入场', value: 'in' },
      ],
    },
    columns: [
      { title: '站点', key: 'station_name' },
      { title: '接车员', key: 'receiver' },
      { title: '产值', key: 'total_income', needSummary: true },
      { title: '台次', key: 'enter_count', needSummary: true },
    ],
  },
} as const satisfies Record<string, PartReport>;

/** Each figure is rounded, but totals are sums of the unrounded figures. */
export function partReportTable({ columns }: PartReport): TableColumn<PartReportRow>[] {
  // With five columns or more, names get more width than figures.
  const shareOf = ({ needSummary }: ReportColumn) => (columns.length < 5 || needSummary ? 1 : 1.22);
  const shares = columns.reduce((sum, column) => sum + shareOf(column), 0);
  return columns.map((column, index) => {
    const { title, key, needSummary } = column;
    const width = Math.floor((100 * shareOf(column)) / shares);
    if (!needSummary)
      return {
        title,
        width,
        isText: true,
        cell: (row) => String(row[key] ?? ''),
        total: index ? '' : '总计',
      };
    return {
      title,
      width,
      cell: (row) => (row[key] == null ? '' : groupDigits(roundTo(0, Number(row[key])), 0)),
      total: (rows) =>
        String(
          roundTo(
            0,
            rows.reduce((sum, row) => sum + toNumber(row[key]), 0),
          ),
        ),
    };
  });
}

export interface PartReportQuestion {
  /** The ids of a station and of a department. A missing or empty one means all of them. */
  unit: readonly string[];
  beginTime: string;
  endTime: string;
  choice?: string;
}

/** All parameters are always sent; the server knows departments by their names. */
export function partReportQuery(
  { choice }: PartReport,
  question: PartReportQuestion,
  units: readonly SelectOption[],
): Record<string, string> {
  const [stationIds = '', unitId = ''] = question.unit;
  const isMeant = (id: string) => (option: SelectOption) => String(option.value ?? '') === id;
  const unit = unitId && units.find(isMeant(stationIds))?.children?.find(isMeant(unitId));
  return {
    stationIds,
    unitName: unit ? unit.label : '',
    beginTime: question.beginTime,
    endTime: lastSecondOf(question.endTime),
    ...(choice && { [choice.key]: question.choice ?? choice.options[0].value }),
  };
}
