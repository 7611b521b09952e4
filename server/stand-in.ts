import { serve, type ServerType } from '@hono/node-server';
import { createDealership, type Dealership } from './dealership/dealership';
import { createGateway, type Gateway } from './gateway';
import { seedCompanies } from './seed/companies';

export interface StandIn {
  gateway: Gateway;
  dealerships: Dealership[];
  /** Back to the seed, without faults. */
  reset(): void;
  close(): Promise<void>;
}

/** The ports that the application's development settings name. */
export const developmentPorts: Ports = [8088, 8094, 8080];

/** Of the gateway and of the two companies' servers. */
export type Ports = readonly [number, number, number];

/** Starts the gateway directory and the servers of two companies. */
export async function startStandIn(ports: Ports = developmentPorts): Promise<StandIn> {
  const companyPorts = ports.slice(1);
  // With and without a closing slash: both are in use.
  const addresses = companyPorts.map((port, index) => `http://localhost:${port}${index ? '/' : ''}`);
  const dealerships = seedCompanies(addresses).map(createDealership);
  const gateway = createGateway(dealerships);

  const servers = await Promise.all(
    [gateway, ...dealerships].map(
      ({ app }, index) =>
        new Promise<ServerType>((resolve, reject) => {
          const server = serve({ fetch: app.fetch, hostname: 'localhost', port: ports[index] }, () =>
            resolve(server),
          );
          server.on('error', reject);
        }),
    ),
  );

  return {
    gateway,
    dealerships,
    reset() {
      for (const { faults, requests } of [gateway, ...dealerships]) {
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
