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

/** A query would search for the word "null", so it goes without. */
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

/** Whether somebody was refused for want of a right. Servers say so in words alone. */
export function isForbidden(failure: unknown): boolean {
  return typeof failure === 'string' && failure.includes('权限');
}

/** What a reply that is no JSON tells the user: a plain sentence as it stands, anything else in general words. */
export function plainSentence(body: string): string {
  const text = body.trim();
  return text && text.length <= 100 && !/[<>{}[\]\n]/.test(text) ? text : generalFailure;
}
