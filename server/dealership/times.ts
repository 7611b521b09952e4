/** Local time as the server writes it, counted in days from now. */
export function daysFromNow(days: number, time?: string): string {
  const date = new Date();
  date.setDate(date.getDate() + days);
  const two = (value: number) => String(value).padStart(2, '0');
  const day = [date.getFullYear(), two(date.getMonth() + 1), two(date.getDate())].join('-');
  return `${day} ${time ?? [date.getHours(), date.getMinutes(), date.getSeconds()].map(two).join(':')}`;
}

export const now = () => daysFromNow(0);
