type Names = string | null | undefined;

/** A record keeps the names of its files in one text, joined by ";". */
export function splitNames(names: Names): string[] {
  return String(names ?? '')
    .split(';')
    .filter((name) => name);
}

export function joinNames(files: readonly { fileName: string }[]): string {
  return files.map(({ fileName }) => fileName).join(';');
}

/**
 * Two people have changed a record's files since it held those of `base`: what either of them has deleted is gone, and what
 * either has added stays.
 */
export function mergeNames(theirs: Names, base: Names, mine: Names): string {
  const [stored, before, own] = [theirs, base, mine].map(splitNames);
  const isKept = (others: string[]) => (name: string) => others.includes(name) || !before.includes(name);
  const names = [...own.filter(isKept(stored)), ...stored.filter(isKept(own))];
  return [...new Set(names)].join(';');
}

/** Whether a record can keep it as the name of one file. */
export function isStoredName(name: unknown): name is string {
  return typeof name === 'string' && splitNames(name)[0] === name;
}

/** A file's name without what would cut it in two in such a text, on the way to the server or on a disk. */
export function toSafeName(name: string): string {
  return name.replace(/[;"/\\:*?<>|\p{Cc}]/gu, '_');
}

/** Servers put 17 digits before the name that a file came with. */
export function toShownName(storedName: string): string {
  return storedName.replace(/^\d{17}_/, '');
}
