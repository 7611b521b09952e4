import type { ReplyEnvelope } from './reply-envelope';

export const generalFailure = '连接服务器出现问题，请稍后再试';

export type Parameter = string | number | boolean | null | undefined | (string | number | boolean)[];
export type Parameters = Record<string, Parameter>;

/** Names and values as a query or a form body carries them; a list gives one pair for each element. */
export function buildParams(parameters: Parameters): string {
  return Object.entries(parameters)
    .flatMap(([name, value]) =>
      (Array.isArray(value) ? value : [value]).map((single) => [name, single] as const),
    )
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
    .join('&');
}

/** Leaves out null values, since the server would search for the word "null". */
export function buildQuery(parameters: Parameters): string {
  return buildParams(Object.fromEntries(Object.entries(parameters).filter(([, value]) => value !== null)));
}

/** Headers can't carry Chinese, and lose blanks at either end: such a value is percent-encoded. */
export function toHeader(value: string): string {
  return /^[\x20-\x7e\xa0-\xff]*$/.test(value) && value === value.trim() ? value : encodeURIComponent(value);
}

/** The text that tells why a reply means failure, or null when it means success. Lists and empty replies succeed. */
export function refusalOf(reply: ReplyEnvelope | null): string | null {
  return reply?.ret ? reply.msg || generalFailure : null;
}

/** Whether the user lacks a right. Servers tell that only in the text of a refusal. */
export function isForbidden(failure: unknown): boolean {
  return typeof failure === 'string' && failure.includes('权限');
}

/** The message for a reply that is no JSON: the reply itself if it is a plain sentence, else a general text. */
export function plainSentence(body: string): string {
  const text = body.trim();
  return text && text.length <= 100 && !/[<>{}[\]\n]/.test(text) ? text : generalFailure;
}
