import { createServer } from 'node:net';

export const pagePort = 8100;

/**
 * Where the application's development settings look for the stand-in servers: the gateway, and two companies.
 * @type {[number, number, number]}
 */
export const serverPorts = [8088, 8094, 8080];

/** @param {number} port */
function isFree(port) {
  return new Promise((resolve) => {
    const server = createServer();
    server.once('error', () => resolve(false));
    server.listen(port, 'localhost', () => server.close(() => resolve(true)));
  });
}

/** Ends this process when somebody else has one of the ports that the application needs. */
export async function checkPorts() {
  const ports = [pagePort, ...serverPorts];
  const free = await Promise.all(ports.map(isFree));
  const taken = ports.filter((_, index) => !free[index]);
  if (!taken.length) return;
  console.error(
    `端口 ${taken.join('、')} 已被占用。请先结束占用端口的程序（可能是另一个 npm start），再重新启动。`,
  );
  process.exit(1);
}
