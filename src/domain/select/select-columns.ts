export interface SelectOption {
  label: string;
  value: string | number | null;
  /** The option is chosen at first. */
  default?: boolean;
  /** What the next column offers under this option. */
  children?: SelectOption[];
}

export interface ColumnOption {
  text: string;
  value: string;
  parentVal?: string;
}

/** One column of a picker. It shows the options that belong to the choice in the column to its left. */
export interface PickerColumn {
  name?: string;
  parentCol?: string;
  options: ColumnOption[];
}

export function buildSelectColumns(options: readonly SelectOption[]): PickerColumn[] {
  const columns: PickerColumn[] = [];
  const walk = (level: readonly SelectOption[], depth: number, parentVal?: string) => {
    for (const option of level) {
      columns[depth] ??= {
        name: `col-${depth}`,
        ...(depth && { parentCol: `col-${depth - 1}` }),
        options: [],
      };
      const value = String(option.value || '');
      columns[depth].options.push({ text: option.label, value, ...(depth && { parentVal }) });
      walk(option.children ?? [], depth + 1, value);
    }
  };
  walk(options, 0);
  return columns;
}

/** The values chosen at first, one for each column. Of several `default` options on a level, the last one counts. */
export function startValues(options: readonly SelectOption[]): string[] {
  const values: string[] = [];
  const walk = (level: readonly SelectOption[], depth: number) => {
    for (const option of level) {
      if (!option.default) continue;
      values[depth] = String(option.value || '');
      walk(option.children ?? [], depth + 1);
    }
  };
  walk(options, 0);
  return values;
}

/** The text of each value, which is empty for a value that isn't offered. */
export function textsOf(columns: readonly PickerColumn[], values: readonly string[]): string[] {
  return values.map((value, index) => {
    const isOffered = (option: ColumnOption) =>
      option.value === value && (!index || (option.parentVal ?? '') === values[index - 1]);
    return columns[index]?.options.find(isOffered)?.text ?? '';
  });
}

/**
 * What each column offers, and its choice there: the value given where it is offered, else the first one. A column
 * without options has no choice.
 */
export function linkColumns(columns: readonly PickerColumn[], values: readonly string[]) {
  const linked: { options: ColumnOption[]; value: string }[] = [];
  columns.forEach((column, index) => {
    const parent = linked[index - 1]?.value;
    const options = column.options.filter((option) => !index || (option.parentVal ?? '') === parent);
    const value = options.some((option) => option.value === values[index])
      ? values[index]
      : options[0]?.value;
    linked.push({ options, value: value ?? '' });
  });
  return linked;
}

/** With this many options, a search is easier than turning a wheel. No region has as many parts. */
const tooManyForWheel = 40;
/** How many characters of a text a wheel can show in the smallest font, with one, two or three wheels. */
const readable = [36, 17, 11];

/** Whether the choices can be made on wheels: there are few enough, and no two look the same once they are cut. */
export function fitsWheels(columns: readonly PickerColumn[]): boolean {
  const width = readable[columns.length - 1] ?? 8;
  return columns.every(({ options }) => {
    const groups = new Map<string, Set<string>>();
    for (const { text, parentVal = '' } of options) {
      const group = groups.get(parentVal) ?? new Set();
      const shown = text.slice(0, width);
      if (group.has(shown)) return false;
      groups.set(parentVal, group.add(shown));
      if (group.size >= tooManyForWheel) return false;
    }
    return true;
  });
}
