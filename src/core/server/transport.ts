import { plainSentence } from '@app/domain/server/wire';

/** Nobody waits longer than that. */
export const requestTimeout = 60_000;

/** A request that brought no usable answer. Its message is written for the user. */
export class TransportFailure extends Error {
  override readonly name = 'TransportFailure';
}

/** Sends a request and reads the answer as JSON; an empty answer is null. */
export async function exchange<T>(
  address: string,
  request: RequestInit,
  timeout?: number,
): Promise<T | null> {
  const abort = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    if (!timeout) return;
    timer = setTimeout(() => {
      reject(new TransportFailure('请求超时!'));
      abort.abort();
    }, timeout);
  });
  try {
    // The phone's own HTTP service can't be aborted, so the time-out doesn't wait for it.
    const { ok, body } = await Promise.race([read(address, { ...request, signal: abort.signal }), late]);
    if (!ok) throw new TransportFailure(plainSentence(body));
    return parse<T>(body);
  } finally {
    clearTimeout(timer);
  }
}

async function read(address: string, request: RequestInit): Promise<{ ok: boolean; body: string }> {
  try {
    const response = await fetch(address, request);
    return { ok: response.ok, body: await response.text() };
  } catch {
    throw new TransportFailure('连接服务器出现问题，请稍后再试!');
  }
}

function parse<T>(body: string): T | null {
  let reply: unknown = null;
  try {
    reply = JSON.parse(body.trim() || 'null');
  } catch {
    throw new TransportFailure(plainSentence(body));
  }
  // The phone's own HTTP service hands over as a text what was no JSON, and sometimes nothing too.
  if (typeof reply === 'string' && reply) throw new TransportFailure(plainSentence(reply));
  return (reply || null) as T | null;
}
