import { isSameValue } from '../select/options';
import { buildSelectColumns, type PickerColumn } from '../select/select-columns';
import type { BaseOtherRecord } from './code-lists';

/** The groups of industries. A group is an industry without a parent. */
export function industryColumns(industries: readonly BaseOtherRecord[]): PickerColumn[] {
  const groups = industries.filter(({ parentId }) => !parentId);
  return buildSelectColumns(groups.map(({ id, meaning }) => ({ label: meaning, value: id })));
}

/** The industries of a group. Customers are stored with a code or a text, and the present industry keeps that form. */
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

/** Finds the group of an industry that a customer's record names by its code or by its text. */
export function industryGroupOf(
  industries: readonly BaseOtherRecord[],
  profession: string | undefined,
): string | undefined {
  const isMeant = ({ code, meaning }: BaseOtherRecord) => code === profession || meaning === profession;
  return industries.filter(isMeant).at(-1)?.parentId?.toString();
}
