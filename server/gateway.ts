import { AvatarStorage } from './avatars';
import type { Dealership } from './dealership/dealership';
import { partEntries, takeOut } from './dealership/part-store';
import { answerMapRequest } from './map/map-service';
import { createHttpServer, type HttpServer } from './protocol';

export interface Gateway extends HttpServer {
  /** The newest Android version, and the address of its download. */
  newestVersion: { code: number; updateUrl: string };
}

/** The central directory of companies. It answers with bare values, and only the last part of a path counts. */
export function createGateway(dealerships: readonly Dealership[]): Gateway {
  const newestVersion = { code: 0, updateUrl: 'https://www.example.com/download' };
  const companies = dealerships.map(({ company }) => company);

  const server = createHttpServer(async (request, context) => {
    const { method, path, params, headers } = request;
    if (AvatarStorage.owns(path)) return companies[0].avatars.answer(request);
    if (path.startsWith('/map/')) return answerMapRequest(path.slice('/map/'.length), params);
    // Commands come from the command line of this machine. A web page must not give them, and browsers always send its
    // origin.
    const isDeveloper = method === 'POST' && !headers.has('Origin');
    const answers: Record<string, () => unknown> = {
      'company/getCompanies.action': () =>
        companies.map(({ record: { companyName, companyNo } }) => ({ companyName, companyNo })),
      'company/getCompany.action': () =>
        companies.find(({ record }) => record.companyName === params.get('companyName'))?.record,
      'checkAppUpdate.action': () =>
        newestVersion.code > Number(params.get('versionCode'))
          ? { updateUrl: newestVersion.updateUrl }
          : undefined,
      'admin/admit': () => (isDeveloper ? admit(params.get('mobileKey')) : undefined),
      'admin/stock-out': () => (isDeveloper ? sellPart(params) : undefined),
    };
    const name = Object.keys(answers).find((ending) => path.endsWith(`/${ending}`));
    const answer = name && answers[name]();
    return answer === undefined ? context.body('') : context.json(answer);
  });

  /** Admits one phone everywhere, or every phone that has applied. */
  function admit(mobileKey: string | null): string[] {
    return companies.flatMap(({ record, devices }) => {
      const keys = mobileKey
        ? [mobileKey]
        : [...devices].filter(([, waiting]) => waiting).map(([key]) => key);
      for (const key of keys) devices.set(key, null);
      return keys.map((key) => `${record.companyName}：${key}`);
    });
  }

  /** Sells a part of the first company's stock. */
  function sellPart(params: URLSearchParams): string[] {
    const [partNo, quantity] = [params.get('partNo'), Number(params.get('quantity') ?? 1)];
    const entry = partEntries(companies[0]).find(
      (part) => (!partNo || part['part_no'] === partNo) && Number(part['quantity']) >= quantity,
    );
    if (!entry || !(quantity > 0)) return [];
    takeOut(companies[0], String(entry['stock_id']), quantity);
    return [`${entry['part_no']} ${entry['part_name']}：${entry['warehouse_name']}还有${entry['quantity']}`];
  }

  return { ...server, newestVersion };
}
