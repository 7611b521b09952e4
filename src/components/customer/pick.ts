import { pickerOpener } from '../picker/picker-opener';

/** A customer with a contract, one of the user's own, or a lead with its customer. */
export const pickCustomer = pickerOpener(
  async () => (await import('./customer-selector')).CustomerSelectorComponent,
);

export const pickIntroducer = pickerOpener(
  async () => (await import('./introducer-selector')).IntroducerSelectorComponent,
);

/** The customer whom a query is about, or all of them. */
export const pickQueryCustomer = pickerOpener(
  async () => (await import('./query-customer-selector')).QueryCustomerSelectorComponent,
);

/** A counterparty, such as a payee with its bank account. */
export const pickRelatedObject = pickerOpener(
  async () => (await import('./related-object-selector')).RelatedObjectSelectorComponent,
);

/** A customer's industry and standing. */
export const pickCustomerTag = pickerOpener(
  async () => (await import('./customer-tag')).CustomerTagComponent,
);

/**
 * Completes or creates the record of a customer with whom contracts are to be made. Gives the counterparty, if it was
 * saved.
 */
export const confirmCustomer = pickerOpener(
  async () => (await import('./confirm-customer-information')).ConfirmCustomerInformationComponent,
);

/** The group that a customer belongs to. */
export const pickCustomerGroup = pickerOpener(
  async () => (await import('./customer-crowd-list')).CustomerCrowdListComponent,
);

export const showCustomerGroup = pickerOpener(
  async () => (await import('./customer-crowd-details')).CustomerCrowdDetailsComponent,
);

export const pickTimeRange = pickerOpener(async () => (await import('./custom-time')).CustomTimeComponent);

export const searchCustomers = pickerOpener(
  async () => (await import('./advanced-search')).AdvancedSearchComponent,
);
