/*
 * Puts the endpoints of all areas into one map by path and creates an HTTP server that answers
 * from it for one company. A request passes a fixed row of checks: the path must be known, the
 * caller logged in unless the endpoint is open, and his rights sufficient. Then the endpoint
 * answers, and the result is wrapped with `ret` and `msg`. The map is shared by all servers of the
 * process, while tables and sessions belong to the company that is handed to each call.
 */
import { randomUUID } from 'node:crypto';
import { getCookie, setCookie } from 'hono/cookie';
import { createHttpServer, type HttpServer } from '../protocol';
import { accountEndpoints, findCaller } from './accounts';
import { approvalEndpoints } from './approvals';
import { checkEndpoints } from './checks';
import { isAllowed, type Company } from './company';
import { contractListEndpoints } from './contract-list';
import { contractEndpoints } from './contracts';
import { counterpartyEndpoints } from './counterparties';
import { customerDocumentEndpoints } from './customer-document';
import { customerGroupEndpoints } from './customer-groups';
import { customerMapEndpoints } from './customer-map';
import { customerStoryEndpoints } from './customer-story';
import { customerEndpoints } from './customers';
import { debtEndpoints } from './debts';
import { deviceEndpoints } from './devices';
import { Envelope, Refusal, type Endpoint } from './endpoint';
import { fileEndpoints } from './files';
import { fundsEndpoints } from './funds';
import { paymentRequestEndpoints } from './payment-requests';
import { followUpEndpoints } from './follow-ups';
import { loanBudgetEndpoints } from './loan-budget-documents';
import { leadEndpoints } from './leads';
import { maintainerEndpoints } from './maintainers';
import { realTimeReportEndpoints } from './real-time-report';
import { referenceEndpoints } from './reference-data';
import { partReportEndpoints } from './part-reports';
import { salesAnalysisEndpoints } from './sales-analysis';
import { partStockEndpoints } from './part-stock';
import { salesReportEndpoints } from './sales-report';
import { scheduleEndpoints } from './schedule';
import { sellerReportEndpoints } from './seller-reports';
import { staffEndpoints } from './staff';
import { vehicleStockEndpoints } from './vehicle-stock';
import { stockTakingEndpoints } from './stock-taking';
import { vehicleEndpoints } from './vehicles';
import { visitPlanEndpoints } from './visit-plans';
import { visitEndpoints } from './visit-summary';

/**
 * Each path gets exactly one slash in front, whether it was written with or without it, to match
 * the path of a request. If two endpoints had the same path, the later one in this list would
 * silently replace the earlier.
 */
const endpoints = new Map<string, Endpoint>(
  [
    ...deviceEndpoints,
    ...accountEndpoints,
    ...referenceEndpoints,
    ...fileEndpoints,
    ...customerEndpoints,
    ...customerMapEndpoints,
    ...vehicleEndpoints,
    ...vehicleStockEndpoints,
    ...partStockEndpoints,
    ...visitEndpoints,
    ...visitPlanEndpoints,
    ...customerDocumentEndpoints,
    ...customerStoryEndpoints,
    ...customerGroupEndpoints,
    ...maintainerEndpoints,
    ...counterpartyEndpoints,
    ...contractEndpoints,
    ...loanBudgetEndpoints,
    ...contractListEndpoints,
    ...checkEndpoints,
    ...followUpEndpoints,
    ...leadEndpoints,
    ...scheduleEndpoints,
    ...salesReportEndpoints,
    ...salesAnalysisEndpoints,
    ...partReportEndpoints,
    ...sellerReportEndpoints,
    ...realTimeReportEndpoints,
    ...staffEndpoints,
    ...approvalEndpoints,
    ...paymentRequestEndpoints,
    ...fundsEndpoints,
    ...debtEndpoints,
    ...stockTakingEndpoints,
  ].map((endpoint) => [endpoint.path.replace(/^\/?/, '/'), endpoint]),
);

/** One company's server. */
export interface Dealership extends HttpServer {
  /**
   * The same object that the endpoints read and change, so a change made to it directly shows in
   * later answers.
   */
  company: Company;
}

export function createDealership(company: Company): Dealership {
  // Browsers share cookies between all servers of one machine, so each company's cookie has a name of its own.
  const cookieName = `session-${company.record.companyNo}`;

  const server = createHttpServer(async ({ path, params, headers, file }, context) => {
    const endpoint = endpoints.get(path);
    // The checks throw inside this block too, so that they are answered in the same way as
    // refusals by the endpoints.
    try {
      if (!endpoint) throw new Refusal(`服务器没有此功能：${path}`);
      const user = findCaller(company, headers, getCookie(context, cookieName));
      // Open endpoints, such as those for devices, go on with no user. The others can rely on
      // having one.
      if (!endpoint.isOpen && !user) throw new Refusal('您没有登录或会话已超时');
      if (endpoint.popedom && !isAllowed(user, endpoint.popedom)) throw new Refusal('您没有此权限');
      // Awaited here rather than passed on, so that the refusal of an asynchronous endpoint also
      // reaches the catch below.
      const answer = await endpoint.answer({
        company,
        params,
        headers,
        user,
        file,
        // Lets an endpoint log a member in without knowing about cookies. The random id ties the
        // browser's cookie to the member stored in `company.sessions`; scripts in the page can't
        // read it.
        startSession: (member) => {
          const id = randomUUID();
          company.sessions.set(id, member);
          setCookie(context, cookieName, id, { httpOnly: true, sameSite: 'Lax', path: '/' });
        },
      });
      // A finished response goes out as it is, without `ret`, `msg` or the cache header.
      if (answer instanceof Response) return answer;
      // A plain answer goes under `data`, while the members of an envelope stand beside `ret` and
      // `msg` and would replace them if they had the same names. An endpoint that returns nothing
      // gives just `ret` and `msg`, since JSON leaves out undefined members.
      const members = answer instanceof Envelope ? answer.members : { data: answer };
      // Some dealerships have a proxy that lets browsers answer from their cache, so this server does the same.
      return context.json({ ret: 0, msg: '', ...members }, 200, { 'Cache-Control': 'max-age=600' });
    } catch (failure) {
      // A refusal is still an HTTP success with `ret` 1, and it has no cache header, so it isn't
      // kept for ten minutes like an answer. Other failures are passed on to the server.
      if (failure instanceof Refusal) return context.json({ ret: 1, msg: failure.message });
      throw failure;
    }
  });
  return { ...server, company };
}
