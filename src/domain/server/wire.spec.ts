/*
 * Checks both directions of the exchange with the server: how parameters and headers are encoded,
 * and how a reply or a raw body becomes a text for the user.
 */
import { buildParams, buildQuery, plainSentence, refusalOf, toHeader } from './wire';

const general = '连接服务器出现问题，请稍后再试';

test('parameters travel in their order, lists as repeated names', () => {
  expect(buildParams({ ids: [1, 2], name: '张三', OS: 'H5' })).toBe(
    'ids=1&ids=2&name=%E5%BC%A0%E4%B8%89&OS=H5',
  );
  // `buildParams` drops undefined but sends null as a word; `buildQuery` drops both and keeps
  // false.
  expect(buildParams({ keyword: 'a b&c', none: null, missing: undefined })).toBe(
    'keyword=a%20b%26c&none=null',
  );
  expect(buildQuery({ keyword: 'a b', none: null, flag: false })).toBe('keyword=a%20b&flag=false');
});

// Any truthy `ret` refuses, even a letter, and an empty `msg` gives way to the general text.
test.each([
  [{ ret: 0, data: [] }, null],
  [{ ret: 1, msg: '余额不足' }, '余额不足'],
  [{ ret: 'E', msg: '' }, general],
  [[{ user_id: '1' }], null],
  [null, null],
])('reply %j is refused with %s', (reply, refusal) => {
  expect(refusalOf(reply as never)).toBe(refusal);
});

// The cut-off JSON is recognised by its brackets, not by parsing.
test.each([
  ['系统维护中', '系统维护中'],
  ['<html><body>502</body></html>', general],
  ['{"ret":0,"data":[{"na', general],
  ['', general],
])('body %j tells the user %s', (body, text) => {
  expect(plainSentence(body)).toBe(text);
});

test('header values that can be sent as they are stay unencoded', () => {
  // ä lies within the allowed range up to \xff, and a blank inside the value is kept.
  expect(toHeader('pä ss')).toBe('pä ss');
  expect(toHeader('密码')).toBe('%E5%AF%86%E7%A0%81');
  expect(toHeader('pass ')).toBe('pass%20');
});
