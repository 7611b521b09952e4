import type { ReplyEnvelope } from '../../src/domain/server/reply-envelope';
import type { Company } from './company';
import { createDealership } from './dealership';

/** For tests: what a company's server answers to one of its users. */
export async function ask<Data>(
  company: Company,
  path: string,
  params: Record<string, string>,
  userNo = '1001',
): Promise<ReplyEnvelope<Data>> {
  const response = await createDealership(company).app.request(path, {
    method: 'POST',
    headers: { userNo, password: `truck${userNo}` },
    body: new URLSearchParams(params),
  });
  return (await response.json()) as ReplyEnvelope<Data>;
}
