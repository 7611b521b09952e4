// Puts the worker that opens the application without a network beside the built pages.
import { createHash } from 'node:crypto';
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

export function writeServiceWorker(folder) {
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  // Each file's name changes with its content, and so does the page that names the files.
  const version = createHash('sha256').update(page).digest('hex').slice(0, 12);
  const named = [...page.matchAll(/(?:src|href)="([^":]+\.(?:js|css|json))"/g)].map(([, file]) => file);
  const files = JSON.stringify(['./', ...new Set(named)]);
  const worker = readFileSync('src/service-worker.js', 'utf8')
    .replace("version = ''", `version = '${version}'`)
    .replace('startFiles = []', `startFiles = ${files}`);
  writeFileSync(join(folder, 'service-worker.js'), worker);
}
