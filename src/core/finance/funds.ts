/*
 * Asks the server for accounts, their entries and the sums of both, with the search criteria
 * packed into one JSON string. Lists come back as pages of rows without a total, sums as a plain
 * object. Nothing is kept between calls, so callers pass the period and page number each time.
 */
import { inject, Injectable } from '@angular/core';
import type {
  FundsAccount,
  FundsEntry,
  FundsEntryTotals,
  FundsTotals,
  Period,
} from '@app/domain/finance/funds';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { readRows, recordsIn } from '@app/domain/server/records';
import { lastSecondOf } from '@app/domain/time/days';
import type { ListPage } from '../lists/list-page';
import { Api } from '../server/api';

const { AccountAll, CapitalAccount, DetailAll, InDetail } = ApiEndpoints.Finance.MoneyQuery;

/** Which entries of an account are asked for. */
export interface EntryQuestion extends Period {
  accountId: FundsAccount['accountId'];
  dateType: string;
  keyword: string;
}

/**
 * Only the end is converted; both kinds of totals and the entries use this, so they cover the same
 * span for the same period.
 */
const sentPeriod = ({ beginTime, endTime }: Period) => ({ beginTime, endTime: lastSecondOf(endTime) });

/**
 * Shared by `entries` and `entryTotals`: if their criteria differed, the sums would no longer
 * match the rows listed.
 */
function entryCriteria(question: EntryQuestion): string {
  const { accountId, dateType, keyword } = question;
  return JSON.stringify({ dateType, ...sentPeriod(question), keyword, accountId });
}

/** What is on the dealership's accounts, and what came in and went out. Amounts stay as they are sent. */
@Injectable({ providedIn: 'root' })
export class Funds {
  private readonly api = inject(Api);

  async accounts(keyword: string, pageNo: number): Promise<ListPage<FundsAccount>> {
    const searchCriteria = JSON.stringify({ keyword });
    const { data } = await this.api.post(AccountAll, { searchCriteria, pageNo });
    return { rows: recordsIn(data) };
  }

  async totals(period: Period): Promise<FundsTotals> {
    const searchCriteria = JSON.stringify(sentPeriod(period));
    // A reply without data gives an object without amounts, so its fields are undefined and not
    // zero.
    return (await this.api.post<FundsTotals>(CapitalAccount, { searchCriteria })).data ?? {};
  }

  async entries(question: EntryQuestion, pageNo: number): Promise<ListPage<FundsEntry>> {
    const { data } = await this.api.get(InDetail, { searchCriteria: entryCriteria(question), pageNo });
    return { rows: readRows(data) };
  }

  async entryTotals(question: EntryQuestion): Promise<FundsEntryTotals> {
    const searchCriteria = entryCriteria(question);
    return (await this.api.post<FundsEntryTotals>(DetailAll, { searchCriteria })).data ?? {};
  }
}
