/*
 * Builds the rows of filter chips from fixed lists and from the server's constants. Each row names
 * the list of the chosen tags that it fills, and those lists later become the search condition.
 */
import { buildSelectColumns, type PickerColumn } from '../select/select-columns';
import { customerStandings, type CodeMeaning, type CrmConstants } from './code-lists';
import type { CustomerTags } from './customer-query';

/**
 * All four lists must be present, since building the condition reads their lengths directly.
 */
export const noTags: CustomerTags = { intentLevel: [], customerKind: [], profession: [], objectProperty: [] };

/** The chips above the list of customers. */
export function customerTagRows(
  constants: CrmConstants,
): { title: string; list: keyof CustomerTags; columns: PickerColumn[] }[] {
  // Only common industries get a chip. They are the ones whose `sort_no` is missing or 0.
  const professions = (constants['profession'] ?? []) as (CodeMeaning & { sort_no?: string | number })[];
  // A missing number becomes NaN and "0" becomes 0, so both stay; "3" is dropped.
  const common = professions.filter(({ sort_no }) => !Number(sort_no));
  // Pairs are label first, value second: the chip 终端 searches for 车辆终端.
  const chips = (entries: [string, string][]) =>
    buildSelectColumns(entries.map(([label, value]) => ({ label, value })));
  return [
    {
      title: '意向级别',
      list: 'intentLevel',
      columns: chips(['H', 'A', 'B', 'C'].map((level) => [`${level}级`, level])),
    },
    {
      title: '客户类别',
      list: 'customerKind',
      columns: chips([
        ['终端', '车辆终端'],
        ['二级', '二级站点'],
        ['挂靠公司', '挂靠公司'],
        ['改装厂', '改装厂'],
      ]),
    },
    {
      title: '客户行业',
      list: 'profession',
      columns: chips(common.map(({ code, meaning }) => [meaning, code])),
    },
    {
      title: '客户地位',
      list: 'objectProperty',
      columns: chips(customerStandings.map((standing) => [standing, standing])),
    },
  ];
}
