import { inject, Injectable } from '@angular/core';
import { changeOf } from '@app/domain/customer/customer-aggregate';
import type { LeadPlan } from '@app/domain/lead/lead-follow-up';
import { isSameValue } from '@app/domain/select/options';
import { dayOf } from '@app/domain/time/days';
import { TransportFailure } from '../server/transport';
import { CustomerRecords } from './customer-records';

interface CustomerPlan extends LeadPlan {
  customerId?: string | null;
}

/**
 * For a page whose new plan has no key before it is stored. After a save without an answer the server may have it, and
 * knows only the very same plan again: one that was changed since takes its place.
 */
@Injectable()
export class PlanOnce {
  private readonly records = inject(CustomerRecords);
  private unanswered?: CustomerPlan;

  async add<Result>(plan: CustomerPlan, send: () => Promise<Result>): Promise<Result> {
    const { customerId, planBackTime, backWay, backPurpose, remark } = plan;
    const sent = { customerId, planBackTime, backWay, backPurpose, remark };
    const former = this.unanswered;
    if (former && JSON.stringify(former) !== JSON.stringify(sent)) await this.takeBack(former);
    this.unanswered = undefined;
    return send().catch((failure) => {
      if (failure instanceof TransportFailure) this.unanswered = sent;
      throw failure;
    });
  }

  private async takeBack({ customerId, planBackTime, backWay, backPurpose }: CustomerPlan): Promise<void> {
    const customer = customerId ? await this.records.get(customerId) : undefined;
    const stored = customer?.presell_visitors_back.find(
      (back) =>
        !back.real_back_time &&
        dayOf(back.plan_back_time) === dayOf(planBackTime) &&
        isSameValue(back.back_way, backWay) &&
        isSameValue(back.back_purpose, backPurpose),
    );
    if (!stored) return;
    await this.records.save(
      changeOf(customerId!, { presell_visitors_back: [{ ...stored, opCode: 'DELETE' }] }),
    );
  }
}
