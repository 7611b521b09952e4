import { pickerOpener } from '../picker/picker-opener';

/** A business document of which something is still to be paid. */
export const pickPaymentEntry = pickerOpener(
  async () => (await import('./payment-request-detail')).PaymentRequestDetailComponent,
);
