/** One choice of a form's field. */
export interface Option {
  label: string;
  value: string | number | boolean | null;
}

/** Options whose labels are also their values. */
export function toOptions(texts: readonly string[]): Option[] {
  return texts.map((text) => ({ label: text, value: text }));
}

/** Servers send a code as a number here and as a text there. */
export function isSameValue(a: unknown, b: unknown): boolean {
  return String(a ?? '') === String(b ?? '');
}

/** The label of a value, or the value itself if it isn't among the options. */
export function labelOf(options: readonly Option[], value: unknown): string {
  return options.find((option) => isSameValue(option.value, value))?.label ?? String(value ?? '');
}

/** Whether there are few enough options to do without a search. */
export function fitsSheet(options: readonly Option[]): boolean {
  return options.length <= 30;
}

/** `codes` maps the label of each option to its code. */
export function codeOptions(codes: Readonly<Record<string, string>> = {}): Option[] {
  return Object.entries(codes).map(([label, value]) => ({ label, value }));
}

/** A server's list of codes. */
export function meaningOptions(
  codes?: readonly { code: string | number; meaning: string }[] | null,
): Option[] {
  return (codes ?? []).map(({ code, meaning }) => ({ label: meaning, value: code }));
}
