import { TransportFailure } from '../server/transport';
import { EditedRecord } from './edited-record';

interface Row {
  name?: string;
  mobile?: string;
}

const sentOver = (edited: EditedRecord<Row>, stored: Row) => edited.save(async (over) => over(stored));

async function lose(edited: EditedRecord<Row>, stored: Row): Promise<void> {
  const save = edited.save(async (over) => {
    over(stored);
    throw new TransportFailure('连接服务器出现问题');
  });
  await expect(save).rejects.toThrow();
}

describe('a save after one that got no answer', () => {
  const begun = { name: '王强', mobile: '1' };
  // What the first save changes, what is stored by the second one, what the user changes in between, and what it sends.
  const cases: [string, Row, Row, Row, Row][] = [
    [
      'sends a value that the user has changed back',
      { mobile: '2' },
      { ...begun, mobile: '2' },
      { mobile: '1' },
      begun,
    ],
    [
      'sends a change again that never arrived',
      { mobile: '2' },
      begun,
      { name: '李强' },
      { name: '李强', mobile: '2' },
    ],
    [
      'keeps a colleague’s correction of a change that had arrived',
      { name: '李强', mobile: '2' },
      { name: '李强', mobile: '3' },
      { name: '李勇' },
      { name: '李勇', mobile: '3' },
    ],
    [
      'replaces a colleague’s value, as a first save would',
      { mobile: '2' },
      { ...begun, mobile: '3' },
      {},
      { ...begun, mobile: '2' },
    ],
  ];
  test.each(cases)('%s', async (_, first, stored, second, expected) => {
    const edited = new EditedRecord<Row>(() => begun);
    edited.change(first);
    await lose(edited, begun);
    edited.change(second);
    expect(edited.isChanged()).toBe(true);
    expect(await sentOver(edited, stored)).toEqual(expected);
  });

  test('knows which of two unanswered saves has arrived', async () => {
    const edited = new EditedRecord<Row>(() => begun);
    edited.change({ mobile: '2' });
    await lose(edited, begun);
    edited.change({ mobile: '3' });
    await lose(edited, { ...begun, mobile: '2' });
    expect(await sentOver(edited, { ...begun, mobile: '2' })).toEqual({ ...begun, mobile: '3' });
  });

  test('takes nothing for stored that was refused', async () => {
    const edited = new EditedRecord<Row>(() => begun);
    edited.change({ mobile: '2' });
    const refuse = edited.save(async (over) => {
      over(begun);
      throw '请稍后再试';
    });
    await expect(refuse).rejects.toBe('请稍后再试');
    expect(await sentOver(edited, { ...begun, mobile: '3' })).toEqual({ ...begun, mobile: '2' });
  });

  test('keeps columns together that have a meaning only as a whole', async () => {
    const edited = new EditedRecord<Row>(() => begun, ['name', 'mobile']);
    edited.change({ mobile: '2' });
    expect(await sentOver(edited, { name: '李强', mobile: '3' })).toEqual({ ...begun, mobile: '2' });
  });
});
