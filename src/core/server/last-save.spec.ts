/*
 * Checks how LastSave recovers when the answer to a save is lost. A fake server works through a
 * queue of failures and a form records what it takes over, so each case can compare the stored
 * documents and the numbers taken over with what it expects.
 */
import { LastSave } from './last-save';
import { TransportFailure } from './transport';

/** A server that gives documents their names, recognises an identical request, and whose first answer gets lost. */
function startServer(lost: { isStored: boolean; refusal?: string }) {
  const documents: string[] = [];
  // Each call uses up one entry, the lost answer first and then the refusal, if any. Once the
  // queue is empty, saves succeed.
  const failures: unknown[] = [
    new TransportFailure('连接服务器出现问题'),
    ...(lost.refusal ? [lost.refusal] : []),
  ];
  const save = async (text: string): Promise<number> => {
    const failure = failures.shift();
    // Only a lost answer can hide a stored document; a refusal stores nothing, even if `isStored`
    // is true.
    const isStored = !failure || (lost.isStored && failure instanceof TransportFailure);
    if (isStored && !documents.includes(text)) documents.push(text);
    // A document's name is its index, so sending 甲 again gives 0 and no second entry.
    return failure ? Promise.reject(failure) : documents.indexOf(text);
  };
  return { documents, save };
}

/** A form that saves to this server, and the documents that it has taken over from there. */
function startForm(lost: Parameters<typeof startServer>[0]) {
  const server = startServer(lost);
  const lastSave = new LastSave(server.save);
  const taken: number[] = [];
  const save = (text: string) =>
    lastSave.save(
      () => text,
      (id) => taken.push(id),
    );
  return { server, taken, save };
}

describe('after a save without an answer', () => {
  const expired = '您没有登录或会话已超时';
  const cases: [string, { isStored: boolean; refusal?: string }, string, string[], number[]][] = [
    ['the same document is sent again and stored once', { isStored: true }, '甲', ['甲'], []],
    ['a changed document takes over the one that was stored', { isStored: true }, '乙', ['甲', '乙'], [0]],
    ['a lost document is sent before the changed one', { isStored: false }, '乙', ['甲', '乙'], [0]],
    [
      'a document that is refused the second time is forgotten',
      { isStored: false, refusal: '单据已提交' },
      '乙',
      ['乙'],
      [],
    ],
  ];
  for (const [name, lost, text, documents, takenOver] of cases) {
    it(name, async () => {
      const { server, taken, save } = startForm(lost);
      await expect(save('甲')).rejects.toThrow();
      await save(text);
      expect([server.documents, taken]).toEqual([documents, takenOver]);
    });
  }

  it('after an expired login it is still unknown whether the first document is stored', async () => {
    const { taken, save } = startForm({ isStored: true, refusal: expired });
    await expect(save('甲')).rejects.toThrow();
    // The resend of 甲 meets the expired login, so 乙 isn't sent and 甲 stays unanswered. The next
    // save therefore sends 甲 once more and takes over 0.
    await expect(save('乙')).rejects.toBe(expired);
    await save('乙');
    expect(taken).toEqual([0]);
  });
});
