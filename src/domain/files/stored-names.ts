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
 * Two people have changed a record's files since it held those of `base`: what either of them has deleted is gone, and
 * what either has added stays.
 */
export function mergeNames(theirs: Names, base: Names, mine: Names): string {
  const [stored, before, own] = [theirs, base, mine].map(splitNames);
  const isKept = (others: string[]) => (name: string) => others.includes(name) || !before.includes(name);
  const names = [...own.filter(isKept(stored)), ...stored.filter(isKept(own))];
  return [...new Set(names)].join(';');
}

/** Whether a record can keep this text as the name of a single file. */
export function isStoredName(name: unknown): name is string {
  return typeof name === 'string' && splitNames(name)[0] === name;
}

/** Replaces the characters that separate names in a record, or that servers and disks don't allow in a name. */
export function toSafeName(name: string): string {
  return name.replace(/[;"/\\:*?<>|\p{Cc}]/gu, '_');
}

/** Cuts off the 17 digits that servers put before a file's own name. */
export function toShownName(storedName: string): string {
  return storedName.replace(/^\d{17}_/, '');
}
