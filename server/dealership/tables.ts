/** A stored record, under the names of the server's own columns. */
export type Row = Record<string, string | number | boolean | null | undefined>;

/** The business records of one company, in the tables that its pages save into. */
const tableNames = [
  /** Colleagues, including those without a login. */
  'users',
  'interested_customers',
  /** Leads; `visitor_id` is the customer's id. */
  'presell_visitors',
  /** Follow-ups, done and planned. */
  'presell_visitors_back',
  /** Vehicles that customers run, wherever they bought them. */
  'customer_retain_vehicle_overview',
  'base_customer_groups',
  'quotations',
  /** Counterparties of contracts and payments. One that was made from a customer keeps the customer's id. */
  'related_objects',
  'vehicle_sale_contracts',
  'vehicle_sale_contract_detail_groups',
  /** One record for each vehicle to deliver. */
  'vehicle_sale_contract_detail',
  /** Costs of a vehicle group: conversions, insurance, other charges, accessories; and its invoices. */
  'vehicle_sale_contract_item_groups',
  'vehicle_sale_contract_insurance_groups',
  'vehicle_sale_contract_charge_groups',
  'vehicle_sale_contract_present_groups',
  'vehicle_invoices_groups',
  /** Loan budgets. Each is for one vehicle group, and has its own number and its own approval. */
  'vehicle_loan_budgets',
  'vehicle_loan_budget_charges',
  'vehicle_models',
  /** Every vehicle that is or was in stock, or on its way. */
  'vehicles',
  /** Bodies and equipment that were built onto the vehicles. */
  'vehicle_conversions',
  /** Vehicles that have been ordered from the maker. */
  'vehicle_orders',
  /** Parts, each in one warehouse, and how they came and went. */
  'part_stocks',
  'part_movements',
  /** Vehicles that came to a workshop. */
  'repairs',
  /** How many vehicles a seller is to sell in a month, "YYYYMM". */
  'sale_targets',
  /** Business documents with what is still to be paid of them. */
  'finance_document_entries',
  /** The company's own accounts, each with its balance before the first entry. */
  'funds_accounts',
  'funds_entries',
  /** Debts to the company, except those from its contracts. */
  'other_receivables',
] as const;

export type Tables = Record<(typeof tableNames)[number], Row[]>;

export function emptyTables(): Tables {
  return Object.fromEntries(tableNames.map((name) => [name, []])) as unknown as Tables;
}

/** The row with the latest time in a column. */
export function newest(rows: readonly Row[], column: string): Row | undefined {
  return rows.reduce<Row | undefined>(
    (best, row) => (best && String(best[column] ?? '') > String(row[column] ?? '') ? best : row),
    undefined,
  );
}

/** Rows by the value of a column, for joining. */
export function groupBy(rows: readonly Row[], column: string): Map<unknown, Row[]> {
  const groups = new Map<unknown, Row[]>();
  for (const row of rows) {
    const group = groups.get(row[column]);
    if (group) group.push(row);
    else groups.set(row[column], [row]);
  }
  return groups;
}
