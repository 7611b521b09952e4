import type { Type } from '@angular/core';
import type { ParametersOf, ResultOf } from '@app/core/navigation/page-inputs';
import type { PageOpener } from '@app/core/navigation/page-opener';

/**
 * Opens a filter with a copy of the conditions, as its input `value`. Resolves with the conditions of "查询", or with
 * nothing if the filter was closed in another way.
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
