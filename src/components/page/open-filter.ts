import type { Type } from '@angular/core';
import type { PageOpener } from '@app/core/navigation/page-opener';

/**
 * Opens a filter on a copy of the conditions in its input `value`. It resolves with what "查询" hands over; any other
 * way of closing gives nothing, and the caller's conditions stay as they are.
 */
export function openFilter<Result>(
  pages: PageOpener,
  filter: Type<unknown>,
  { value, ...parameters }: { value: object; [name: string]: unknown },
): Promise<Result | undefined> {
  const look = { cssClass: 'filterPop', animated: false };
  return pages.modal<Result>(filter, { ...parameters, value: structuredClone(value) }, look).closed;
}
