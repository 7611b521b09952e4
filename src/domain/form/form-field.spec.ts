/*
 * Checks which required values count as missing and in what order they are named, and which labels
 * a message is found to name.
 */
import { namedLabels } from './named-labels';
import { missingFields, type FormField } from './form-field';

interface Place {
  name?: string | null;
  count?: number;
  province?: string;
  city?: string;
  area?: string;
}

const fields: FormField<Place>[] = [
  { kind: 'text', key: 'name', label: '名称', isRequired: true },
  { kind: 'number', key: 'count', label: '数量', isRequired: true },
  { kind: 'region', key: 'province', keys: ['province', 'city', 'area'], label: '省市区', isRequired: true },
];

// A count of 0 is a value, since its text is "0", while a name of one blank is trimmed to nothing.
// An empty county alone doesn't make the place missing.
test.each<[Place, string]>([
  [{}, '名称,数量,省市区'],
  [{ name: null, count: 0, province: '' }, '名称,省市区'],
  [{ name: ' ', count: 1, province: '广东省', city: '东莞市', area: '' }, '名称'],
])('%j lacks %s', (record, missing) => {
  expect(missingFields(fields, record).join()).toBe(missing);
});

test('missing members are named in the words and the order of `names`, followed by all other required fields', () => {
  // Once `names` holds one of the region's keys, the region's own row is skipped, so "省市区" doesn't
  // follow "区" and "省".
  const names = { area: '区', province: '省' };
  expect(missingFields(fields, { city: '东莞市' }, names)).toEqual(['区', '省', '名称', '数量']);
  expect(missingFields(fields, { name: '展厅', count: 1, area: '莞城', province: '广东省' }, names)).toEqual(
    [],
  );
});

// Longer labels are taken out of the message first, so "单车售价" leaves no "售价" behind. The single
// "市" must stand between separators, and the empty label is skipped.
test.each([
  ['单车售价未填写', ['单车售价']],
  ['售价,数量 是必填项', ['售价', '数量']],
  ['省,市 是必填项', ['市']],
  ['市场价未填写', []],
])('"%s" names %j', (message, named) => {
  expect([...namedLabels(message, ['售价', '单车售价', '数量', '市', ''])]).toEqual(named);
});
