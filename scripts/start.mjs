// `npm start`: the application and its stand-in server, for use in a browser.
import { spawn } from 'node:child_process';
import { installPackages, projectFolder } from './setup.mjs';

installPackages();
const programs = [
  ['node_modules/tsx/dist/cli.mjs', 'watch', '--clear-screen=false', 'server/main.ts'],
  ['node_modules/@angular/cli/bin/ng.js', 'serve'],
].map((parameters) => spawn(process.execPath, parameters, { cwd: projectFolder, stdio: 'inherit' }));

// Neither is of use without the other.
for (const program of programs) {
  program.on('exit', (status) => {
    for (const other of programs) other.kill();
    process.exitCode ||= status ?? 0;
  });
}
