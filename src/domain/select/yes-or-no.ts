import { isGiven } from '../server/records';

/** The answers to a question. The server wants true for yes, but the text "false" for no. */
export const yesOrNo = [
  { label: '是', value: true },
  { label: '否', value: 'false' },
];

/** The answer that a stored flag stands for; undefined while there is none. */
export function answerOf(flag: unknown): (typeof yesOrNo)[number] | undefined {
  return (flag ?? '') === '' ? undefined : yesOrNo[isGiven(flag) ? 0 : 1];
}
