import type { Type } from '@angular/core';
import type { ParametersOf, ResultOf } from '@app/core/navigation/page-inputs';
import type { PageOpener } from '@app/core/navigation/page-opener';

/**
 * Opens a filter on a copy of the conditions, in its input `value`. It resolves with what "查询" hands over; any other way
 * of closing gives nothing, and the caller's conditions stay as they are.
 */
export function openFilter<Filter extends Type<unknown>>(
  pages: PageOpener,
  filter: Filter,
  value: object,
  parameters?: ParametersOf<Filter>,
): Promise<ResultOf<Filter> | undefined> {
  const look = { cssClass: 'filterPop', animated: false };
  const copied: unknown = { ...parameters, value: structuredClone(value) };
  return pages.modal(filter, copied as ParametersOf<Filter>, look).closed;
}
