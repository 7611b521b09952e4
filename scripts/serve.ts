/*
 * Turns a folder into a small local web server. Port 0 lets the system pick a free port, so the
 * promise gives the address only once the server listens.
 */
import type { AddressInfo } from 'node:net';
import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { compress } from 'hono/compress';
import { Hono } from 'hono';

/** Serves built pages on a free port, for tests and measurements. */
export function servePages(
  folder: string,
  { isCompressed = false } = {},
): Promise<{ address: string; close(): void }> {
  const app = new Hono();
  // Registered first, so that it wraps the answers of the file handler below.
  if (isCompressed) app.use(compress());
  app.use(serveStatic({ root: folder }));
  return new Promise((resolve) => {
    const server = serve({ fetch: app.fetch, hostname: 'localhost', port: 0 }, ({ port }: AddressInfo) =>
      resolve({ address: `http://localhost:${port}`, close: () => void server.close() }),
    );
  });
}
