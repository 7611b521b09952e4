// Installs what the other commands need, on a machine that has nothing but Node. So this file uses nothing else.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const projectFolder = dirname(dirname(fileURLToPath(import.meta.url)));

/** Runs a program with its output on the screen, and tells whether it succeeded. */
function succeeds(program, parameters, options = {}) {
  return spawnSync(program, parameters, { cwd: projectFolder, stdio: 'inherit', ...options }).status === 0;
}

/** Runs a program that the following steps need: if it fails, this process ends too. */
export function run(program, parameters, options) {
  if (!succeeds(program, parameters, options)) process.exit(1);
}

/** Installs the packages if they are missing or differ from the lock file. */
export function installPackages() {
  const mark = join(projectFolder, 'node_modules', '.installed');
  const wanted = createHash('sha256')
    .update(readFileSync(join(projectFolder, 'package-lock.json')))
    .digest('hex');
  if (existsSync(mark) && readFileSync(mark, 'utf8') === wanted) return;
  run('npm', ['ci', '--no-audit', '--no-fund', '--loglevel', 'error'], {
    shell: process.platform === 'win32',
  });
  writeFileSync(mark, wanted);
}

/**
 * The browser for tests: the one that CHROMIUM names, else the first on the path. The headless shell comes first, since
 * it needs only half the processor time. If there is none, Playwright takes the one that it has installed itself.
 */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM;
  const names = [
    'chromium-headless-shell',
    'chromium',
    'chromium-browser',
    'google-chrome',
    'google-chrome-stable',
  ];
  const folders = (process.env.PATH ?? '').split(delimiter);
  return names.flatMap((name) => folders.map((folder) => join(folder, name))).find(existsSync);
}

/**
 * Installs a browser if there is none: for root on Debian the one from Debian, with a Chinese font, and for everybody
 * else Playwright's.
 */
export function installChromium() {
  if (findChromium()) return;
  const hasPackages = existsSync('/usr/bin/apt-get') && process.getuid?.() === 0;
  if (hasPackages && installDebianChromium()) return;
  const install = ['node_modules/@playwright/test/cli.js', 'install', '--only-shell', 'chromium'];
  if (succeeds(process.execPath, hasPackages ? [...install, '--with-deps'] : install)) return;
  console.error('The browser tests need Chromium: install it, or name its program in the variable CHROMIUM.');
  process.exit(1);
}

function installDebianChromium() {
  const environment = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
  const packages = ['chromium-headless-shell', 'fonts-noto-cjk'];
  return (
    succeeds('apt-get', ['update', '-qq'], environment) &&
    succeeds('apt-get', ['install', '-y', '-qq', '--no-install-recommends', ...packages], environment)
  );
}
