/** What somebody may do with contracts. */
export interface ContractRights {
  /** Matching vehicles, or exchanging them. */
  maySupply: boolean;
  mayExport: boolean;
}

const agreed = 50;

/** What a contract that is looked at offers. */
export function contractActions(status: number, isSeller: boolean, rights: ContractRights): string[] {
  const mayChange = status <= agreed && (isSeller || rights.maySupply);
  return [
    ...(mayChange ? ['修改合同'] : []),
    ...(isSeller && status === agreed ? ['作废'] : []),
    ...(isSeller && status < agreed ? ['撤销'] : []),
    ...(rights.mayExport ? ['导出PDF'] : []),
  ];
}

/** Drafts are submitted by anybody, what was refused by its seller. */
export function canSubmit(status: number, isSeller: boolean): boolean {
  return status === 10 || (status === 5 && isSeller);
}

const day = 86_400_000;

/** Whole days of 24 hours since a date; negative ones until it. */
export function daysSince(date: string, now = Date.now()): number {
  // A day without a time would begin at midnight in Greenwich.
  const [days, time = '00:00:00'] = date.split(/[ T]/);
  return Math.trunc((now - new Date(`${days}T${time}`).getTime()) / day) || 0;
}

/** How long it takes until the vehicles are to be delivered, or how long it is overdue. */
export function countDown(planned: string | null | undefined, now = Date.now()): string {
  if (!planned) return '';
  const days = daysSince(String(planned), now);
  if (days > 0) return `逾期${days}天`;
  return `${Math.abs(days) || 1}天`;
}
