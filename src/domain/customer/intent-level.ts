/** Adds "级" to a level of one letter. Longer texts, such as "成交", stay as they are. */
export function levelText(level: string | null | undefined): string {
  return level?.length === 1 ? `${level}级` : (level ?? '');
}
