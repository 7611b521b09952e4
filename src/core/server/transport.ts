import { generalFailure, plainSentence } from '@app/domain/server/wire';

/** In milliseconds. */
export const requestTimeout = 60_000;

/** In milliseconds. How long the user waits for what he can do without. */
const longestWait = 5000;

/** In bytes. */
const portionSize = 65_536;

/** A request that brought no usable answer. Its message is written for the user. */
export class TransportFailure extends Error {
  override readonly name = 'TransportFailure';

  constructor(
    message: string,
    /** The server was reached, but its answer is of no use. */
    readonly isAnswer = false,
  ) {
    super(message);
  }
}

/** Whether no answer came: the server wasn't reached, or its answer got lost. */
export function isUnreached(failure: unknown): boolean {
  return failure instanceof TransportFailure && !failure.isAnswer;
}

/**
 * For an answer that the user can do without: gives undefined if the server can't be reached or is slow. Refusals are
 * passed on, since they may have to open the login page.
 */
export async function soon<T>(answer: Promise<T>): Promise<T | undefined> {
  const late = new Promise<undefined>((resolve) => setTimeout(resolve, longestWait, undefined));
  try {
    return await Promise.race([answer, late]);
  } catch (failure) {
    if (failure instanceof TransportFailure) return undefined;
    throw failure;
  }
}

/**
 * Sends a request and reads the answer as JSON; an empty answer is null. Browsers may not answer from their cache, as
 * some proxies allow: a form would begin with an old record, and saving it would undo newer changes.
 */
export async function exchange<T>(
  address: string,
  request: RequestInit,
  timeout?: number,
): Promise<T | null> {
  const { ok, body } = await send(address, { ...request, cache: 'no-store' }, readText, timeout);
  if (!ok) throw new TransportFailure(plainSentence(body), true);
  return parse<T>(body);
}

/** Reads a long body in portions, because the page stands still while the browser converts one. */
async function readText(response: Response): Promise<string> {
  const length = response.headers.get('Content-Length');
  // An iPhone's HTTP service fills an empty answer with a sentence of its own.
  if (length === '0') return '';
  if (length && Number(length) <= portionSize) return response.text();
  const body = await response.blob();
  const decoder = new TextDecoder();
  let text = '';
  for (let start = 0; start < body.size; start += portionSize) {
    const portion = body.slice(start, start + portionSize);
    text += decoder.decode(await portion.arrayBuffer(), { stream: true });
  }
  return text + decoder.decode();
}

/** A time-out of 0 means no limit. */
export async function fetchFile(
  address: string,
  request: RequestInit,
  timeout = requestTimeout,
): Promise<Blob> {
  const { ok, body } = await send(address, request, (response) => response.blob(), timeout);
  if (!ok) throw new TransportFailure(generalFailure, true);
  return body;
}

async function send<Body>(
  address: string,
  request: RequestInit,
  read: (response: Response) => Promise<Body>,
  timeout?: number,
): Promise<{ ok: boolean; body: Body }> {
  const abort = new AbortController();
  request.signal?.addEventListener('abort', () => abort.abort());
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    if (!timeout) return;
    timer = setTimeout(() => {
      reject(new TransportFailure('请求超时!'));
      abort.abort();
    }, timeout);
  });
  const answer = fetch(address, { ...request, signal: abort.signal })
    .then(async (response) => ({ ok: response.ok, body: await read(response) }))
    .catch(() => Promise.reject(new TransportFailure('连接服务器出现问题，请稍后再试!')));
  try {
    // The phone's own HTTP service can't be aborted, so the time-out doesn't wait for it.
    return await Promise.race([answer, late]);
  } finally {
    clearTimeout(timer);
  }
}

function parse<T>(body: string): T | null {
  let reply: unknown = null;
  try {
    reply = JSON.parse(body.trim() || 'null');
  } catch {
    throw new TransportFailure(plainSentence(body), true);
  }
  // The phone's own HTTP service gives a body that isn't JSON, and sometimes an empty one, as a JSON text.
  if (typeof reply === 'string' && reply) throw new TransportFailure(plainSentence(reply), true);
  return (reply || null) as T | null;
}
