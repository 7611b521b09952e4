// `npm start`: the application and its stand-in server, for use in a browser.
import { spawn } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { checkPorts, pagePort } from './ports.mjs';
import { installPackages, projectFolder } from './setup.mjs';

await checkPorts();
installPackages();
const programs = new Set();

/** Ends both programs, since neither is of use without the other. */
function end() {
  for (const program of programs) program.kill();
  if (!programs.size) process.exit();
}

function start(...parameters) {
  const program = spawn(process.execPath, parameters, { cwd: projectFolder, stdio: 'inherit' });
  program.on('exit', (status) => {
    process.exitCode ??= status ?? 0;
    programs.delete(program);
    end();
  });
  programs.add(program);
}

// A terminal sends its signals to the programs itself, but other senders don't.
process.on('SIGTERM', end);
// When npm is ended, the shell in which it runs this file ends too, but without a signal to this process.
const shell = process.ppid;
setInterval(() => process.ppid !== shell && end(), 1000);
start('node_modules/@angular/cli/bin/ng.js', 'serve');
// The server prints what a developer needs to begin, so it starts last.
while (!(await fetch(`http://localhost:${pagePort}`).catch(() => undefined))?.ok) await wait(300);
start('node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'server/main.ts');
