import type { AddressInfo } from 'node:net';
import { serve, type ServerType } from '@hono/node-server';
import { serverPorts } from '../scripts/ports.mjs';
import { createDealership, type Dealership } from './dealership/dealership';
import { createGateway, type Gateway } from './gateway';
import type { HttpServer } from './protocol';
import { seedCompanies } from './seed/companies';

export interface StandIn {
  gatewayUrl: string;
  gateway: Gateway;
  dealerships: Dealership[];
  /** From now on, the servers remember what arrives. */
  keepRequests(): void;
  /** Back to the seed, without faults. */
  reset(): void;
  close(): Promise<void>;
}

/** Of the gateway and of the two companies' servers. */
export type Ports = readonly [number, number, number];

/** Any that are free: tests of several checkouts run side by side. */
export const freePorts: Ports = [0, 0, 0];

/** Starts the gateway directory and the servers of two companies. */
export async function startStandIn(ports: Ports = serverPorts): Promise<StandIn> {
  // What a server answers depends on its address, so it listens first.
  const answering: HttpServer[] = [];
  const servers = await Promise.all(
    ports.map(
      (port, index) =>
        new Promise<ServerType>((resolve, reject) => {
          const fetch: HttpServer['app']['fetch'] = (...request) => answering[index].app.fetch(...request);
          // A connection that closes just as it is used again fails, and a busy machine leaves them idle for long.
          const serverOptions = { keepAliveTimeout: 60_000 };
          const server = serve({ fetch, hostname: 'localhost', port, serverOptions }, () => resolve(server));
          server.on('error', reject);
        }),
    ),
  );
  const [gatewayUrl, ...companyUrls] = servers.map(
    (server) => `http://localhost:${(server.address() as AddressInfo).port}`,
  );
  // With and without a closing slash: both are in use.
  const addresses = companyUrls.map((address, index) => address + (index ? '/' : ''));
  const dealerships = seedCompanies(addresses).map(createDealership);
  const gateway = createGateway(dealerships);
  answering.push(gateway, ...dealerships);

  return {
    gatewayUrl,
    gateway,
    dealerships,
    keepRequests() {
      for (const server of answering) server.keepRequests();
    },
    reset() {
      for (const { faults, requests } of answering) {
        faults.clear();
        requests.length = 0;
      }
      gateway.newestVersion.code = 0;
      seedCompanies(addresses).forEach((company, index) =>
        Object.assign(dealerships[index].company, company),
      );
    },
    async close() {
      await Promise.all(
        servers.map(
          (server) =>
            new Promise((resolve) => {
              server.close(resolve);
              if ('closeAllConnections' in server) server.closeAllConnections();
            }),
        ),
      );
    },
  };
}
