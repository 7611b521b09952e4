import { missingFields, type FormField } from './form-field';

interface Place {
  name?: string | null;
  count?: number;
  province?: string;
  city?: string;
}

const fields: FormField<Place>[] = [
  { kind: 'text', key: 'name', label: '名称', isRequired: true },
  { kind: 'number', key: 'count', label: '数量', isRequired: true },
  { kind: 'region', key: 'province', keys: ['province', 'city'], label: '省市', isRequired: true },
];

test.each<[Place, string]>([
  [{}, '名称,数量,省市'],
  [{ name: null, count: 0, province: '江苏省' }, '名称,省市'],
  [{ name: '张三', count: 1, province: '江苏省', city: '徐州市' }, ''],
])('%j lacks %s', (record, missing) => {
  expect(missingFields(fields, record).join()).toBe(missing);
});
