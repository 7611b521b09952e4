/*
 * Turns field definitions and a record into what the screen shows: `readFields` gives plain texts
 * for reading, `panelFields` the controls of a form. Both leave out the fields that `isShown`
 * rejects and find a field's options through `optionsOf`, so a code reads the same in both.
 * Whether a control can be changed is left to `isOpen`. The base data may still be on its way, and
 * both have a result for that case.
 */
import dayjs from 'dayjs/esm';
import type { CodeMeaning, CustomerBaseData } from '../customer/code-lists';
import type { FormField } from '../form/form-field';
import { readNumber, toNumber } from '../number/amounts';
import { labelOf, meaningOptions, type Option } from '../select/options';
import { derive, type Answer } from '../server/answer';
import { isGiven } from '../server/records';
import type { Fact } from '../text/fact';
import { dayOf } from '../time/days';
import { isDirectSale } from './contract-parties';
import type { ContractInfo } from './contract-row';
import { isOpen, type Editing } from './editability';
import type { FieldDef } from './field-definitions';

/** Everything that the fields of a contract choose from: lists of codes under the names of their columns, and more. */
export interface ContractBaseData extends CustomerBaseData {
  codes: Partial<Record<string, CodeMeaning[]>>;
  /** The company's settings. */
  options: Partial<Record<string, string>>;
}

const same = (texts: readonly string[] = []): Option[] => texts.map((text) => ({ label: text, value: text }));

/** Fields whose options aren't in `codes` under the name of their column. */
const sources: Partial<Record<string, (base: ContractBaseData) => Option[]>> = {
  deliveryLocus: (base) => same(base.deliveryLocus?.map(({ data }) => data)),
  vehicleColor: (base) => same(base.vehicleColor?.map(({ data }) => data)),
  subjectMatter: (base) => same(base.subjectMatter?.map(({ data }) => data)),
  distance: (base) => same(base.distance),
  saleMode: (base) => meaningOptions(base.codes['sale_mode']),
  // This list goes by another name than the column `rate_type`, so the usual lookup by column
  // would miss it.
  rateType: (base) => meaningOptions(base.codes['slc_rate_type']),
  // Here the keys are the labels and the values are what gets stored.
  buyType: (base) => Object.entries(base.buyType ?? {}).map(([label, value]) => ({ label, value })),
};

const ownOptions = ({ options = [] }: FieldDef): Option[] =>
  options.map(({ name: label, value }) => ({ label, value }));

/**
 * The first source that exists wins: a rule for the name, the codes of the column, a list of plain
 * texts, and last the definition's own options. An empty list of codes counts as existing, so it
 * gives no options instead of falling through.
 */
function optionsOf(def: FieldDef, base: ContractBaseData): Option[] {
  const { name, fieldName } = def;
  const source = sources[name];
  if (source) return source(base);
  const codes = base.codes[fieldName];
  if (codes) return meaningOptions(codes);
  const texts = {
    customerSource: base.customerSource,
    customerCertificateType: base.certificateType,
    objectProperty: base.objectProperty,
  }[name];
  return texts ? same(texts) : ownOptions(def);
}

function isShown({ name, text }: FieldDef, record: ContractInfo, base?: ContractBaseData): boolean {
  if (name === 'commissionMerchantName') return !isDirectSale(record);
  const place = base?.options['VEHICLE_DEPOSIT_INPUT_TYPE'];
  // A field without `text` is shown, and so are both deposits while the setting is unknown or
  // empty. Otherwise 车辆录入 shows only the deposit of the vehicle, and any other setting only that
  // of the contract.
  return !text || !place || (text === '车辆') === (place === '车辆录入');
}

function readText<Row extends object>(
  def: FieldDef<keyof Row & string>,
  record: Row,
  base?: ContractBaseData,
): string {
  const value = record[def.fieldName];
  // An empty text or a 0 also counts as no choice. This comes first because a field with a picker
  // may have a `textType` that would be read differently.
  if (def.component) return String(value || '暂无');
  if (def.type === 'toggle') return isGiven(value) ? '是' : '否';
  if (def.textType === 'select') return base ? labelOf(optionsOf(def, base), value) : '';
  if (def.textType === 'date') return dayOf(value as string);
  if (def.type === 'number') return readNumber(value);
  // The parts of a place become one text. A missing part counts as empty, and trimming removes the
  // blanks it leaves at either end.
  const columns = def.formValuesName ?? [def.fieldName];
  return columns
    .map((column) => String(record[column] ?? ''))
    .join(' ')
    .trim();
}

/** A record's fields as label and text, for reading only. A coded value is empty until the lists of codes have come. */
export function readFields<Row extends object>(
  defs: readonly FieldDef<keyof Row & string>[],
  record: Row,
  base: ContractBaseData | undefined,
): Fact[] {
  return defs
    .filter((def) => isShown(def, record, base))
    .map((def) => ({
      label: def.label,
      value: readText(def, record, base),
      isWide: def.textType === 'textarea',
    }));
}

/** Amounts below 0 are emptied. */
const withoutDebt = (amount: string) => (toNumber(amount) < 0 ? '' : amount);
/** Fields of a single line hold no blanks: these come from pasting. */
const withoutBlanks = (text: string) => text.replace(/\s/g, '');

/**
 * The form's fields for one of a contract's records, read-only where `editing` says so. Without `base`, the options
 * come from the definitions alone.
 */
export function panelFields<Row extends object>(
  defs: readonly FieldDef<keyof Row & string>[],
  record: Row,
  base: Answer<ContractBaseData> | undefined,
  editing: Editing,
): FormField<Row>[] {
  // Dates can be chosen from three years before today to three years after, counted when the
  // fields are built.
  const [min, max] = [-3, 3].map((years) => dayjs().add(years, 'year').format('YYYY-MM-DD'));
  return defs
    .filter((def) => isShown(def, record, base?.value()))
    .map((def): FormField<Row> => {
      const row = {
        key: def.fieldName,
        label: def.label,
        placeholder: def.placeholder,
        isRequired: def.require,
        isReadonly: !isOpen(editing, def),
      };
      // Pickers and switches have to be settled before the `switch`: a toggle has no `textType`
      // and would end up as a text field.
      if (def.component) return { ...row, kind: 'picker' };
      if (def.type === 'toggle') return { ...row, kind: 'switch' };
      switch (def.textType) {
        case 'select':
          // The options are derived from the answer, not read once, so that they can follow when
          // the lists arrive.
          return {
            ...row,
            kind: 'select',
            options: base ? derive(base, (known) => optionsOf(def, known)) : ownOptions(def),
          };
        case 'date':
          return { ...row, kind: 'date', min, max, isClearable: true };
        case 'picker':
          return { ...row, kind: 'region', keys: def.formValuesName ?? [] };
        case 'baseOtherSelect':
          // The tree is the same for each field of this kind, whatever its column.
          return { ...row, kind: 'tree', typeNo: 'profession' };
        case 'textarea':
          return { ...row, kind: 'area' };
        default:
          // Plain inputs end here, and `type` tells them apart. `tidy` turns -5 into an empty
          // amount and `AB 12` into `AB12`.
          return def.type === 'number'
            ? { ...row, kind: 'number', tidy: withoutDebt }
            : { ...row, kind: def.type === 'tel' ? 'phone' : 'text', tidy: withoutBlanks };
      }
    });
}
