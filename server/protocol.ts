import { setTimeout as wait } from 'node:timers/promises';
import type { HttpBindings } from '@hono/node-server';
import { Hono, type Context } from 'hono';
import { cors } from 'hono/cors';
import { Faults } from './faults';

/** A request as it came, for tests that ask what was sent to whom. */
export interface ReceivedRequest {
  method: string;
  path: string;
  headers: Headers;
  params: URLSearchParams;
  file?: File;
}

export interface HttpServer {
  app: Hono<{ Bindings: HttpBindings }>;
  faults: Faults;
  /** What arrived since `keepRequests`, with passwords and files. */
  requests: ReceivedRequest[];
  /** For tests alone. */
  keepRequests(): void;
}

/** Milliseconds that every answer is delayed, to imitate a phone's network. */
const answerAfter = Number(process.env['ANSWER_AFTER']) || 0;

type HttpContext = Context<{ Bindings: HttpBindings }>;

/** The common part of the gateway and the dealerships' servers: reading requests, and the faults that tests ask for. */
export function createHttpServer(
  answer: (request: ReceivedRequest, context: HttpContext) => Promise<Response>,
): HttpServer {
  const app: HttpServer['app'] = new Hono();
  const faults = new Faults();
  const requests: ReceivedRequest[] = [];
  let keepsRequests = false;

  app.use(
    cors({
      origin: (origin) => (/^http:\/\/localhost(:\d+)?$/.test(origin) ? origin : null),
      credentials: true,
      allowHeaders: [
        'Content-Type',
        'jpushId',
        'token',
        'userNo',
        'password',
        'stationId',
        'departmentId',
        'OS',
      ],
      maxAge: 600,
    }),
  );

  app.all('*', async (context) => {
    const request = await read(context);
    if (keepsRequests) requests.push(request);
    const fault = faults.take(request.path);
    const delay = answerAfter + (fault?.kind === 'slow' ? fault.ms : 0);
    if (delay) await wait(delay);
    if (fault?.kind === 'refused') return cutOff(new Response(' '), context.env);
    if (fault?.kind === 'empty') return context.body('');
    if (fault?.kind === 'not json')
      return context.html(fault.body ?? '<html><body>Bad Gateway</body></html>');
    if (fault?.kind === 'status') return context.html('<html><body>Error</body></html>', fault.status as 500);
    if (fault?.kind === 'refusal') return context.json({ ret: 1, msg: fault.msg });
    const response = await answer(request, context);
    return fault?.kind === 'cut off' ? cutOff(response, context.env) : response;
  });

  app.onError((failure, context) => {
    console.error(`${context.req.method} ${context.req.path}:`, failure);
    return context.json({ ret: 1, msg: '服务器处理请求时出错，请稍后再试' });
  });

  return { app, faults, requests, keepRequests: () => (keepsRequests = true) };
}

async function read({ req }: HttpContext): Promise<ReceivedRequest> {
  const url = new URL(req.url);
  const params = url.searchParams;
  let file: File | undefined;
  if (req.method !== 'GET') {
    const form = await req.formData().catch(() => new FormData());
    for (const [name, value] of form) {
      if (typeof value === 'string') params.append(name, value);
      else file = value;
    }
  }
  // A server's address may end with a slash and a path begins with one, so there may be two.
  return {
    method: req.method,
    path: url.pathname.replace(/\/+/g, '/'),
    headers: req.raw.headers,
    params,
    file,
  };
}

/**
 * Announces the whole answer, sends half of it and drops the connection. When nothing at all arrives on a reused
 * connection, browsers repeat the request by themselves.
 */
async function cutOff(response: Response, { incoming }: HttpBindings): Promise<Response> {
  const bytes = new Uint8Array(await response.arrayBuffer());
  let isBegun = false;
  const body = new ReadableStream({
    async pull(controller) {
      if (isBegun) {
        await wait(50);
        incoming.socket.destroy();
      } else controller.enqueue(bytes.slice(0, bytes.length / 2));
      isBegun = true;
    },
  });
  const headers = new Headers(response.headers);
  headers.set('Content-Length', String(bytes.length));
  return new Response(body, { headers });
}
