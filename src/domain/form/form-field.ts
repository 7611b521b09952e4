import type { Option } from '../select/options';
import type { PickerColumn } from '../select/select-columns';
import type { Answer } from '../server/answer';

/** What rows of all kinds have in common. */
interface Row<Key> {
  /** The member of the record that the row shows and changes. */
  key: Key;
  label: string;
  /** The names that messages about a missing value use in place of the label. */
  otherNames?: readonly string[];
  placeholder?: string;
  /** The row is marked as required, and `missingFields` names it while it is empty. */
  isRequired?: boolean;
  /** The value is shown, but the user can't change it. */
  isReadonly?: boolean;
  /** The user can change the value even while the rest of the form is read-only. */
  isAlwaysOpen?: boolean;
  /** Stands under the label of the row before it, unless the form is read-only. */
  isContinued?: boolean;
  /** A button at the row's end, such as the address book's beside a name. */
  action?: { icon: string; label: string };
}

interface Typed<Key> extends Row<Key> {
  kind: 'text' | 'number' | 'phone' | 'area';
  maxLength?: number;
  /** Tidies a changed text when the user leaves the field. */
  tidy?: (text: string) => string;
  /** Values that a tap fills in, such as the user's own name. */
  presets?: readonly Option[];
}

interface Selected<Key> extends Row<Key> {
  kind: 'select';
  options: readonly Option[] | Answer<readonly Option[]>;
}

/** Shows all options at once. The value is the list of the chosen ones, as texts. */
interface Chips<Key> extends Row<Key> {
  kind: 'chips';
  options: readonly Option[] | Answer<readonly Option[]>;
}

/**
 * A first and a last value, each of which may be empty. Numbers are kept as typed texts, so that "0" isn't taken for
 * empty.
 */
interface Range<Key> extends Row<Key> {
  kind: 'range';
  of: 'number' | 'day';
  /** The member for the last one; `key` holds the first. */
  to: Key;
  placeholders?: readonly [first: string, last: string];
  maxLength?: number;
}

/**
 * Linked choices. `key` holds them joined by a blank, or `keys` name a member for each, which is undefined for "all".
 */
interface Linked<Key> extends Row<Key> {
  kind: 'columns';
  keys?: readonly Key[];
  columns: Answer<readonly PickerColumn[]>;
}

interface Dated<Key> extends Row<Key> {
  kind: 'date';
  unit?: 'day' | 'month' | 'year';
  min?: string;
  max?: string;
  isClearable?: boolean;
}

/**
 * A place. Three `keys` hold its province, city and county, and a single one holds only its last part. Without `keys`,
 * the whole place stands in one text.
 */
interface Located<Key> extends Row<Key> {
  kind: 'region';
  keys?: readonly Key[];
}

interface Coded<Key> extends Row<Key> {
  kind: 'tree';
  typeNo: string;
}

/** A station with its department: their ids, joined by a blank. */
interface Department<Key> extends Row<Key> {
  kind: 'department';
  /** Offers only stations where the user may work with this module of the server, and no choice of all stations. */
  module?: string;
}

interface Plain<Key> extends Row<Key> {
  /** For a "picker", the page with the form opens the choice and writes the result into the record. */
  kind: 'switch' | 'picker';
  /** The members that hold the choice, where `key` only holds its text. */
  keys?: readonly Key[];
}

/**
 * One row of a form, as data. The page with the form decides what follows from a change, and when a row can be changed.
 */
export type FormField<Record extends object> =
  | Typed<keyof Record & string>
  | Selected<keyof Record & string>
  | Chips<keyof Record & string>
  | Range<keyof Record & string>
  | Linked<keyof Record & string>
  | Dated<keyof Record & string>
  | Located<keyof Record & string>
  | Coded<keyof Record & string>
  | Department<keyof Record & string>
  | Plain<keyof Record & string>;

/** What messages call the members of a record, in the order in which missing ones are named. */
export type MemberNames<Record extends object> = { readonly [Key in keyof Record]?: string };

/**
 * The missing values that keep a form from being saved: first the empty members that have `names`, then all other empty
 * fields that are marked as required.
 */
export function missingFields<Record extends object>(
  fields: readonly FormField<Record>[],
  record: Partial<Record>,
  names: MemberNames<Record> = {},
): string[] {
  const isEmpty = (key: keyof Record) => !String(record[key] ?? '').trim();
  const named = Object.keys(names) as (keyof Record)[];
  return [
    ...named.filter(isEmpty).map((key) => names[key]!),
    ...fields
      .filter((field) => {
        const keys = ('keys' in field && field.keys) || [field.key];
        // A place only counts as missing if all its parts are empty, since not every place has a county.
        return field.isRequired && !keys.some((key) => key in names) && keys.every(isEmpty);
      })
      .map(({ label, otherNames }) => otherNames?.join() ?? label),
  ];
}

/** The message of most forms about missing values. */
export function requiredMessage(missing: readonly string[]): string {
  return `${missing.join(',')} 为必填项，请填写后再保存 `;
}
