import type { Type } from '@angular/core';
import { move } from '@app/core/navigation/overlays';
import type { ParametersOf, ResultOf } from '@app/core/navigation/page-inputs';
import type { OpenModal, PageOpener } from '@app/core/navigation/page-opener';

/**
 * Makes the function that opens a picker. It takes the picker's inputs, and gives the picker's result, or nothing if it
 * was closed without a choice. The picker's code is loaded when it is first opened. Further taps while it is loading or
 * open do nothing.
 */
export function pickerOpener<Picker extends Type<unknown>>(
  load: () => Promise<Picker>,
  look?: { cssClass?: string },
) {
  const choosing = new WeakSet<PageOpener>();
  return async (
    pages: PageOpener,
    parameters?: ParametersOf<Picker>,
  ): Promise<ResultOf<Picker> | undefined> => {
    if (choosing.has(pages)) return undefined;
    choosing.add(pages);
    try {
      const modal: OpenModal<ResultOf<Picker>> = await move(async () =>
        pages.modal(await load(), parameters, look),
      );
      return await modal.closed;
    } finally {
      choosing.delete(pages);
    }
  };
}
