type Fields = Record<string, unknown>;

/** Gives the target every field of the source that it lacks. */
export function merge<Target extends object>(target: Target, source: object): Target {
  return Object.assign(target, { ...source, ...target });
}

/**
 * Completes stored settings with what the defaults have gained since. Stored records keep their order and their own
 * values; default records that no stored one matches come last.
 */
export function mergeSettings<Value>(stored: Value, defaults: Value, matchField: string): Value {
  if (!Array.isArray(stored) || !Array.isArray(defaults)) {
    if (!isRecord(stored) || !isRecord(defaults))
      throw new TypeError('These settings have nothing in common');
    return merge(stored, defaults);
  }
  const added = (defaults as Fields[]).filter((item) => {
    const known = (stored as Fields[]).find(
      (other) => String(other[matchField]) === String(item[matchField]),
    );
    if (known) merge(known, item);
    return !known;
  });
  return [...stored, ...added] as Value;
}

function isRecord(value: unknown): value is Fields {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
