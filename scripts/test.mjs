// `npm test`: the tests of the single parts, then those in a real browser; `npm run e2e`: only the latter.
import { installChromium, installPackages, run } from './setup.mjs';

// The tests run in the users' time zone. In Greenwich, a day without a time would be taken for midnight there.
process.env.TZ = 'Asia/Shanghai';
// Newer versions of Node have an empty localStorage of their own, which would hide the one of the test page.
const noStorage = '--no-experimental-webstorage';
if (process.allowedNodeEnvironmentFlags.has(noStorage)) {
  process.env.NODE_OPTIONS = `${process.env.NODE_OPTIONS ?? ''} ${noStorage}`;
}

installPackages();
installChromium();
const node = (...parameters) => run(process.execPath, parameters);
if (process.argv[2] !== 'browser') {
  node('node_modules/@angular/cli/bin/ng.js', 'test', '--no-watch');
  node('node_modules/vitest/vitest.mjs', 'run', '--root', 'server');
}
node('node_modules/@angular/cli/bin/ng.js', 'build', '--configuration', 'development');
node('node_modules/@playwright/test/cli.js', 'test');
