/** One letter is a level; longer texts stand for themselves. */
export function levelText(level: string | null | undefined): string {
  return level?.length === 1 ? `${level}级` : (level ?? '');
}
