// Serves built pages for browser tests: `tsx scripts/serve.ts FOLDER PORT`.
import { serve } from '@hono/node-server';
import { serveStatic } from '@hono/node-server/serve-static';
import { compress } from 'hono/compress';
import { Hono } from 'hono';

const [folder = 'dist', port = '8100'] = process.argv.slice(2);
const app = new Hono();
app.use(compress());
app.use(serveStatic({ root: folder }));
serve({ fetch: app.fetch, hostname: 'localhost', port: Number(port) });
