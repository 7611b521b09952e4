/*
 * Loses a payment or its answer on a small server in memory, and checks whether the next `save` of
 * the same `FinalSave` gives back the stored payment, refuses or sends. Sending and listing share
 * one array, so a payment stored without an answer turns up in the next search.
 */
import { FinalSave } from './final-save';
import { TransportFailure } from './transport';

const noAnswer = new TransportFailure('连接服务器出现问题');

/** A form on a server that stores every request as a new payment, and already has one from the day before. */
function startForm() {
  // The ids are 0 and 1, so the first payment that a test adds gets 2. A '甲' is already there, and
  // only its id tells it from a new one.
  const payments = ['昨天', '甲'].map((text, id) => ({ id, text }));
  const server = { payments, isReached: true, answers: true, refusal: undefined as unknown };
  const request = new FinalSave<{ text: string }, { id: number; text: string }>({
    place: '我发起的',
    send: async ({ text }) => {
      const payment = { id: payments.length, text };
      if (server.isReached) payments.push(payment);
      return server.isReached && server.answers ? payment : Promise.reject(noAnswer);
    },
    // Apart from a refusal, the list fails only if both switches are off. With one on, the older
    // ids can be noted although the send itself gets no answer.
    own: async () =>
      server.refusal
        ? Promise.reject(server.refusal)
        : server.isReached || server.answers
          ? payments
          : Promise.reject(noAnswer),
    idOf: ({ id }) => id,
    read: async (payment, { text }) => (payment.text === text ? payment : undefined),
    explain: ({ id }) => `${id}已送达`,
  });
  return { server, save: (text: string) => request.save({ text }) };
}

describe('after a save without an answer', () => {
  const cases: [string, { isReached: boolean }, string, string | number, string[]][] = [
    ['the same payment isn’t sent twice', { isReached: true }, '甲', 2, ['甲']],
    ['another payment is refused', { isReached: true }, '乙', '2已送达', ['甲']],
    ['a payment that never arrived is sent again', { isReached: false }, '甲', 2, ['甲']],
    ['another payment takes the place of one that never arrived', { isReached: false }, '乙', 2, ['乙']],
  ];
  for (const [name, lost, text, result, sent] of cases) {
    it(name, async () => {
      const { server, save } = startForm();
      Object.assign(server, lost, { answers: !lost.isReached });
      await expect(save('甲')).rejects.toBe(noAnswer);
      Object.assign(server, { isReached: true, answers: true });
      // Success gives the id as a number and a refusal gives its text, so one comparison covers
      // both.
      expect(await save(text).then(({ id }) => id, String)).toBe(result);
      expect(server.payments.slice(2).map((payment) => payment.text)).toEqual(sent);
    });
  }

  it('nothing is sent until it is known whether the payment has arrived', async () => {
    const { server, save } = startForm();
    server.answers = false;
    await expect(save('甲')).rejects.toBe(noAnswer);
    // Now the list fails too, so the search ends before anything is sent, and the doubt about '甲'
    // remains.
    server.isReached = false;
    await expect(save('乙')).rejects.toBe(noAnswer);
    Object.assign(server, { isReached: true, answers: true });
    await expect(save('乙')).rejects.toBe('2已送达');
  });

  const refusals = ['您没有此权限', new TransportFailure('服务器错误', true)];
  it.each(refusals)('a payment of the day before isn’t taken for one that was lost: %s', async (refusal) => {
    const { server, save } = startForm();
    Object.assign(server, { refusal, isReached: false });
    await expect(save('昨天')).rejects.toBe(noAnswer);
    Object.assign(server, { refusal: undefined, isReached: true });
    // Without the older ids, record 0 with the same text might be the lost payment, so the save
    // stops instead of sending.
    await expect(save('昨天')).rejects.toContain('请先查看“我发起的”');
    expect(server.payments).toHaveLength(2);
  });

  it('a payment that no record resembles is sent again, although the first list failed', async () => {
    const { server, save } = startForm();
    Object.assign(server, { refusal: new TransportFailure('服务器错误', true), isReached: false });
    await expect(save('乙')).rejects.toBe(noAnswer);
    Object.assign(server, { refusal: undefined, isReached: true });
    // No row has this text, so the search finds nothing even without the older ids, and the
    // payment is stored as the third.
    await save('乙');
    expect(server.payments).toHaveLength(3);
  });
});

it('the first payment is sent although the server can’t list the earlier ones', async () => {
  const { server, save } = startForm();
  server.refusal = new TransportFailure('服务器错误', true);
  await save('甲');
  expect(server.payments).toHaveLength(3);
});
