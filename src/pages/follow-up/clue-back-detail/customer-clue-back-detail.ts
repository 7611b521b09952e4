/*
 * Shows one follow-up of a lead, at first as the opener passed it and then as the server has it.
 * Loading `lead` fetches the lead with its follow-ups and replaces `shown` with the matching one,
 * from which `facts` are derived. The loaded lead also decides whether another follow-up may be
 * planned, and supplies the ids for the pages opened from here. A change to customers loads it
 * again.
 */
import { Component, computed, inject, input, linkedSignal, type OnInit } from '@angular/core';
import { AnswerView } from '@app/components/page/answer-view';
import { FollowUpView } from '@app/components/follow-up/follow-up-view';
import { FollowUps } from '@app/core/follow-up/follow-ups';
import { Leads } from '@app/core/lead/leads';
import { whenChanged } from '@app/core/lists/changes';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Work } from '@app/core/ui/work';
import { leadFollowUpFacts } from '@app/domain/follow-up/follow-up-facts';
import { mayContinue, type ClueBack } from '@app/domain/follow-up/lead-follow-up';
import { findRow } from '@app/domain/server/records';

/** One follow-up of a lead: what is planned, or how it went, and what comes next. */
@Component({
  selector: 'page-customer-clue-back-detail',
  imports: [AnswerView, FollowUpView],
  template: `
    <follow-up-view
      [followUp]="shown()"
      [facts]="facts()"
      [showContinue]="showContinue()"
      (opened)="open($event)"
      (started)="goReport()"
      (continued)="addSibling()"
    >
      <answer-view [state]="lead" [isPart]="true" />
    </follow-up-view>
  `,
})
export class CustomerClueBackDetailPage implements OnInit {
  private readonly followUps = inject(FollowUps);
  private readonly leads = inject(Leads);
  private readonly pages = inject(PageOpener);
  private readonly work = new Work();
  private readonly leave = injectLeave();

  readonly clueBack = input<ClueBack>();

  /**
   * Writable, so that the loader can put the stored state in place of the opener's copy. A new
   * `clueBack` input would replace that again.
   */
  protected readonly shown = linkedSignal((): ClueBack => this.clueBack() ?? {});
  protected readonly facts = computed(() => leadFollowUpFacts(this.shown()));
  /** The lead with all of its follow-ups. The present state of the shown follow-up is taken from these. */
  protected readonly lead = new Latest(async () => {
    // Both ids are read before the first wait, so the search below looks for the follow-up that
    // was shown when loading began.
    const { visitorNo, backId } = this.shown();
    // The requests run side by side, and if one fails, neither result is used.
    const [clue, followUps] = await Promise.all([
      this.leads.get(visitorNo!),
      this.followUps.ofLead(visitorNo!),
    ]);
    const stored = findRow(followUps, 'backId', backId);
    // A follow-up that isn't among the stored ones stays on the screen as it was.
    if (stored) this.shown.set(stored);
    return { clue, followUps };
  });
  /**
   * False until the lead has been loaded, because the rule needs the lead and its follow-ups.
   */
  protected readonly showContinue = computed(() => {
    const lead = this.lead.value();
    return !!lead && mayContinue(lead.clue, lead.followUps);
  });

  constructor() {
    whenChanged('customers', () => this.refresh());
  }

  ngOnInit(): void {
    // Without a follow-up from the opener there is no lead number to load by, so the page leaves
    // at once.
    if (this.clueBack()) this.refresh();
    else void this.leave({ fallback: 'CustomerListPage' });
  }

  private refresh(): void {
    // The loader relies on this test when it treats `visitorNo` as present.
    if (this.shown().visitorNo) void this.lead.refresh();
  }

  protected async goReport(): Promise<void> {
    const { backId, visitorName } = this.shown();
    // The report needs the customer's id, which comes from the loaded lead and not from the
    // follow-up, so this waits for the lead.
    if (!(await this.work.has(this.lead))) return;
    return this.pages.push('CustomerDynamicFollowEditPage', {
      type: 'add',
      customer: { object_id: this.lead.value()?.clue.visitorId, object_name: visitorName, back_id: backId },
    });
  }

  protected addSibling(): Promise<void> {
    // The record goes along with the number, so the next page can show the lead without fetching
    // it. A null number becomes undefined on the way.
    const visitor = this.lead.value()?.clue;
    return this.pages.push('CustomerClueBackAddPage', {
      visitorNo: visitor?.visitorNo ?? undefined,
      visitor,
    });
  }

  protected open(target: string): void {
    const { visitorId, visitorNo } = this.lead.value()?.clue ?? {};
    if (target === 'lead') {
      void this.pages.push('CustomerClueDetailPage', { visitorNo: visitorNo ?? '' });
    } else if (visitorId) {
      void this.pages.push('CustomerDetailPage', { customer: { object_id: visitorId } });
    }
  }
}
