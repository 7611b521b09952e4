/*
 * Checks that industries are found by code or by text within a two-level list, where a group is an
 * entry without a parent.
 */
import { detailIndustryColumns, industryGroupOf } from './industries';

const industries = [
  { id: '1', code: 'R', meaning: '公路运输' },
  { id: '2', parentId: '1', code: 'R1', meaning: '煤炭运输' },
];

test('an industry is found by its code or its text, and keeps the form in which it is stored', () => {
  for (const profession of ['R1', '煤炭运输']) {
    expect(industryGroupOf(industries, profession)).toBe('1');
    expect(detailIndustryColumns(industries, '1', profession)[0].options[0]).toMatchObject({
      text: '煤炭运输',
      value: profession,
    });
  }
  // A group has no parent itself, so looking one up finds nothing.
  expect(industryGroupOf(industries, '公路运输')).toBeUndefined();
});
