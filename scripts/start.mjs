// `npm start`: the application and its stand-in server, for use in a browser.
import { spawn } from 'node:child_process';
import { setTimeout as wait } from 'node:timers/promises';
import { checkPorts, pagePort } from './ports.mjs';
import { installPackages, projectFolder } from './setup.mjs';

await checkPorts();
installPackages();
const programs = [];

/** Neither program is of use without the other. */
function start(...parameters) {
  const program = spawn(process.execPath, parameters, { cwd: projectFolder, stdio: 'inherit' });
  program.on('exit', (status) => {
    for (const other of programs) other.kill();
    process.exit(status ?? 0);
  });
  programs.push(program);
}

start('node_modules/@angular/cli/bin/ng.js', 'serve');
// The server greets with what one needs to begin, so it comes last.
while (!(await fetch(`http://localhost:${pagePort}`).catch(() => undefined))?.ok) await wait(300);
start('node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'server/main.ts');
