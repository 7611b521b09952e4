import type { Option } from '../select/options';
import type { PickerColumn } from '../select/select-columns';
import type { Answer } from '../server/answer';

/** What every row of a form says about itself. */
interface Row<Key> {
  /** The member of the record that it shows and changes. */
  key: Key;
  label: string;
  /** What a refusal calls it instead. */
  otherNames?: readonly string[];
  placeholder?: string;
  /** It is marked, and `missingFields` asks for it. */
  isRequired?: boolean;
  /** Shown, but not open to the user. */
  isReadonly?: boolean;
  /** Open also while the form is only looked at. */
  isAlwaysOpen?: boolean;
  /** Stands below the row before it, under that one's label. */
  isContinued?: boolean;
  /** A button at the row's end, such as the address book's beside a name. */
  action?: { icon: string; label: string };
}

interface Typed<Key> extends Row<Key> {
  kind: 'text' | 'number' | 'phone' | 'area';
  maxLength?: number;
  /** What becomes of a text that has been changed, once it is left. */
  tidy?: (text: string) => string;
  /** Values that a tap fills in, such as the user's own name. */
  presets?: readonly Option[];
}

interface Selected<Key> extends Row<Key> {
  kind: 'select';
  options: readonly Option[] | Answer<readonly Option[]>;
}

/** All options in sight. The value is the list of the chosen ones, as texts. */
interface Chips<Key> extends Row<Key> {
  kind: 'chips';
  options: readonly Option[] | Answer<readonly Option[]>;
}

/** A first and a last value; either may stay open. Numbers are kept as typed, so that 0 is one. */
interface Range<Key> extends Row<Key> {
  kind: 'range';
  of: 'number' | 'day';
  /** The member for the last one; `key` holds the first. */
  to: Key;
  placeholders?: readonly [first: string, last: string];
  maxLength?: number;
}

/** Linked choices. The value is theirs, joined by a blank, or each has a member of its own: undefined for all. */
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
 * A place. With three keys they hold the province, the city and the county, with one only its last part is kept. Without
 * them the whole place stands in one text.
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
  /** Only stations where the user may work with this module of the server, and not all at once. */
  module?: string;
}

interface Plain<Key> extends Row<Key> {
  /** `picker`: the form's owner opens it, and writes what is chosen. */
  kind: 'switch' | 'picker';
  /** What is chosen, where the shown member only tells of it. */
  keys?: readonly Key[];
}

/** One row of a form, as data. What follows from a change, and what is open when, are rules of the form's owner. */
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

/** How a refusal calls the members of a record, in the order in which it asks for them. */
export type MemberNames<Record extends object> = { readonly [Key in keyof Record]?: string };

/**
 * What keeps a form from being saved: the members with `names` that hold nothing, then all other fields that are marked as
 * required and hold nothing.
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
        // A place is chosen whole, and not every one has a county.
        return field.isRequired && !keys.some((key) => key in names) && keys.every(isEmpty);
      })
      .map(({ label, otherNames }) => otherNames?.join() ?? label),
  ];
}

/** As most forms say it. */
export function requiredMessage(missing: readonly string[]): string {
  return `${missing.join(',')} 为必填项，请填写后再保存 `;
}
