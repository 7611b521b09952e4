/**
 * Whether a text lies in a chain of readings, one for each character. It may begin and end inside a reading: "gsan"
 * lies in zhang-san.
 */
export function liesInChain(readings: readonly (readonly string[])[], text: string): boolean {
  /** How many letters of the text may be matched when a character ends. There can be several possibilities. */
  let reached = new Set<number>();
  for (const choices of readings) {
    const next = new Set<number>();
    for (const reading of choices) {
      const places = [...reached].map((read) => ({ part: reading, read }));
      for (let start = 0; start < reading.length; start++)
        places.push({ part: reading.slice(start), read: 0 });
      for (const { part, read } of places) {
        const rest = text.slice(read);
        if (part.startsWith(rest)) return true;
        if (rest.startsWith(part)) next.add(read + part.length);
      }
    }
    reached = next;
  }
  return !text;
}

/** The Latin readings of Chinese characters, the commonest first, from the generated table. */
export class ChineseReadings {
  private readonly readings = new Map<string, string[]>();

  constructor(table: readonly Partial<Record<string, string>>[]) {
    for (const place of table) {
      for (const [reading, characters] of Object.entries(place)) {
        for (const character of characters ?? '') {
          const known = this.readings.get(character);
          if (known) known.push(reading);
          else this.readings.set(character, [reading]);
        }
      }
    }
  }

  of(name: string): string[][] {
    return [...name].map((character) => this.readings.get(character) ?? []).filter(({ length }) => length);
  }
}
