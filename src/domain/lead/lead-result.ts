/** How a lead can end. */
export const VisitorResultMeaningMap: Readonly<Record<string, string>> = {
  10: '成交',
  20: '战败',
  50: '终止',
};

/** The text for a lead's result; empty for an unknown code. */
export function leadResultText(code: string | number | null | undefined): string {
  return VisitorResultMeaningMap[String(code)] ?? (Number(code) ? '' : '跟进中');
}
