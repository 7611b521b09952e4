// Makes the table of Chinese readings: `npm run readings`. Each reading is followed by its characters. The first part
// of the table has the most frequent reading of each character, the next parts the others.
import { writeFileSync } from 'node:fs';
import { polyphonic } from 'pinyin-pro';

const places: Map<string, string>[] = [];
for (let code = 0x4e00; code <= 0x9fa5; code++) {
  const character = String.fromCharCode(code);
  const [readings] = polyphonic(character, { toneType: 'none', type: 'array', v: true });
  [...new Set(readings)].forEach((reading, place) => {
    if (!/^[a-z]+$/.test(reading)) return;
    const characters = (places[place] ??= new Map());
    characters.set(reading, (characters.get(reading) ?? '') + character);
  });
}
writeFileSync(
  'src/domain/text/readings.json',
  JSON.stringify(places.map((place) => Object.fromEntries(place))),
);
