// Brings what the other commands need, on a machine that has nothing but Node. Itself it uses nothing else.
import { execFileSync, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const projectFolder = dirname(dirname(fileURLToPath(import.meta.url)));

/** Runs a program with the output on the screen; its failure ends this process too. */
export function run(program, parameters, options = {}) {
  const { status } = spawnSync(program, parameters, { cwd: projectFolder, stdio: 'inherit', ...options });
  if (status !== 0) process.exit(status ?? 1);
}

/** The packages, when they are missing or older than the lock file. */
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
 * The browser for tests: the one that CHROMIUM names, else the first on the path. The one without windows does the same
 * with half the processor time.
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
  for (const name of names) {
    try {
      return execFileSync('which', [name], { encoding: 'utf8', stdio: ['ignore', 'pipe', 'ignore'] }).trim();
    } catch {
      // Not this one.
    }
  }
  return undefined;
}

/** Where there is no browser, Debian's is installed, with a Chinese font; elsewhere that is left to the user. */
export function installChromium() {
  if (findChromium()) return;
  const isDebianRoot = existsSync('/usr/bin/apt-get') && process.getuid?.() === 0;
  if (!isDebianRoot) {
    console.error(
      'The browser tests need Chromium: install it, or name its program in the variable CHROMIUM.',
    );
    process.exit(1);
  }
  const environment = { env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } };
  run('apt-get', ['update', '-qq'], environment);
  run(
    'apt-get',
    ['install', '-y', '-qq', '--no-install-recommends', 'chromium-headless-shell', 'fonts-noto-cjk'],
    environment,
  );
}
