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
  /** Restores the seed and removes all faults. */
  reset(): void;
  close(): Promise<void>;
}

/** Ports of the gateway and of the two companies' servers. */
export type Ports = readonly [number, number, number];

/** Any free ports, so that tests of several checkouts can run at the same time. */
export const freePorts: Ports = [0, 0, 0];

/** Starts the gateway directory and the servers of two companies. */
export async function startStandIn(ports: Ports = serverPorts): Promise<StandIn> {
  // Records contain the servers' own addresses, so all servers listen before the companies are built.
  const answering: HttpServer[] = [];
  const servers = await Promise.all(
    ports.map(
      (port, index) =>
        new Promise<ServerType>((resolve, reject) => {
          const fetch: HttpServer['app']['fetch'] = (...request) => answering[index].app.fetch(...request);
          // A request fails when its kept connection closes at that moment. A busy machine leaves connections idle for
          // long, hence a minute.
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
