import { isSameValue } from '../select/options';
import { buildSelectColumns, type PickerColumn } from '../select/select-columns';
import type { BaseOtherRecord } from './code-lists';

/** The industries that stand for themselves; the others belong to one of these. */
export function industryColumns(industries: readonly BaseOtherRecord[]): PickerColumn[] {
  const groups = industries.filter(({ parentId }) => !parentId);
  return buildSelectColumns(groups.map(({ id, meaning }) => ({ label: meaning, value: id })));
}

/** What a group consists of. The customer's present industry keeps the form in which it is stored. */
export function detailIndustryColumns(
  industries: readonly BaseOtherRecord[],
  group: string,
  present?: string | null,
): PickerColumn[] {
  const members = industries.filter(({ parentId }) => parentId && isSameValue(parentId, group));
  return buildSelectColumns(
    members.map(({ code, meaning }) => ({ label: meaning, value: meaning === present ? meaning : code })),
  );
}

/** Of the industry that a customer's record names, by its code or by its text. */
export function industryGroupOf(
  industries: readonly BaseOtherRecord[],
  profession: string | undefined,
): string | undefined {
  const isMeant = ({ code, meaning }: BaseOtherRecord) => code === profession || meaning === profession;
  return industries.filter(isMeant).at(-1)?.parentId?.toString();
}
