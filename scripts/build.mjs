// `npm run build [-- options]`: the application for a deployment, in dist/app.
import { existsSync } from 'node:fs';
import { writeServiceWorker } from './service-worker.mjs';
import { installPackages, run } from './setup.mjs';

installPackages();
// The first page waits for every file of the start, and a few large files arrive sooner than many small ones.
const env = { ...process.env, NG_BUILD_OPTIMIZE_CHUNKS: '1' };
run(process.execPath, ['node_modules/@angular/cli/bin/ng.js', 'build', ...process.argv.slice(2)], { env });
// Some configurations build elsewhere. The pages that are here then get the same worker again.
if (existsSync('dist/app/index.html')) writeServiceWorker('dist/app');
