/*
 * Checks the three-way merge on small records: each row gives the stored state, the state before
 * an edit, the state after it and the expected result.
 */
import { layOver } from './changes';

interface Sample {
  name?: string | null;
  mobile?: string | null;
  kind?: string | number | null;
  introducer?: string;
  parts?: { price: number }[];
}

// In the row with the code, "40" is the same text before and after, and a missing name equals "",
// so the stored 40 and null survive.
it.each<[string, Sample, Sample, Sample, Sample]>([
  [
    'both changes stand',
    { name: '王', mobile: '139' },
    { name: '王', mobile: '138' },
    { name: '李', mobile: '138' },
    { name: '李', mobile: '139' },
  ],
  ['the later of two changes to a member', { name: '赵' }, { name: '王' }, { name: '李' }, { name: '李' }],
  [
    'a code that was read as a text goes back as a number',
    { kind: 40, name: null },
    { kind: '40' },
    { kind: '40', name: '' },
    { kind: 40, name: null },
  ],
  ['a removed member is gone', { introducer: '张' }, { introducer: '张' }, {}, { introducer: undefined }],
  [
    'a change inside a member counts',
    { parts: [{ price: 1 }] },
    { parts: [{ price: 1 }] },
    { parts: [{ price: 2 }] },
    { parts: [{ price: 2 }] },
  ],
])('%s', (_, stored, before, after, expected) => {
  // `toEqual` treats an undefined member like an absent one.
  expect(layOver(stored, before, after)).toEqual(expected);
});
