export interface SelectOption {
  label: string;
  value: string | number | null;
  /** Marks a start choice. */
  default?: boolean;
  /** What the next column offers under this option. */
  children?: SelectOption[];
}

/** One column of a picker. It shows the options that belong to the choice in the column to its left. */
export interface PickerColumn {
  name: string;
  parentCol?: string;
  options: { text: string; value: string; parentVal?: string }[];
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
