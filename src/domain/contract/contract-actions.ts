export interface ContractRights {
  /** Assign vehicles of the stock to a contract, or exchange them. */
  maySupply: boolean;
  mayExport: boolean;
}

const agreed = 50;

/** The menu of a contract that isn't being edited. */
export function contractActions(status: number, isSeller: boolean, rights: ContractRights): string[] {
  const mayChange = status <= agreed && (isSeller || rights.maySupply);
  return [
    ...(mayChange ? ['修改合同'] : []),
    ...(isSeller && status === agreed ? ['作废'] : []),
    ...(isSeller && status < agreed ? ['撤销'] : []),
    ...(rights.mayExport ? ['导出PDF'] : []),
  ];
}

/** Anybody may submit a draft (10), but only the seller a refused contract (5). */
export function canSubmit(status: number, isSeller: boolean): boolean {
  return status === 10 || (status === 5 && isSeller);
}

const day = 86_400_000;

/** Whole days of 24 hours since a date; negative ones until it. */
export function daysSince(date: string, now = Date.now()): number {
  // Without a time, JavaScript would read the date as midnight UTC.
  const [days, time = '00:00:00'] = date.split(/[ T]/);
  return Math.trunc((now - new Date(`${days}T${time}`).getTime()) / day) || 0;
}

/** How many days remain until the planned delivery, or how many it is overdue. */
export function countDown(planned: string | null | undefined, now = Date.now()): string {
  if (!planned) return '';
  const days = daysSince(String(planned), now);
  if (days > 0) return `逾期${days}天`;
  return `${Math.abs(days) || 1}天`;
}
