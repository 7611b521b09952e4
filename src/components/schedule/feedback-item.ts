import { Component, DestroyRef, inject, input, output } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { ScheduleEntry } from '@app/domain/schedule/schedule';
import { CallButton } from '../customer/call-button';

/** A follow-up that is to be done: its customer is called, and the form for it opened. */
@Component({
  selector: 'feedback-item',
  imports: [CallButton],
  template: `
    <span class="open"></span>
    <div>
      <small>跟进客户</small>
      <button type="button" (click)="record()">{{ order().object_name }}</button>
    </div>
    <call-button [mobile]="order().mobile" [name]="order().object_name" (click)="record()" />
  `,
  styleUrl: './feedback-item.scss',
})
export class FeedbackItemComponent {
  private readonly destroyRef = inject(DestroyRef);
  private readonly pages = inject(PageOpener);

  readonly order = input.required<ScheduleEntry>();
  /** The form has closed, saved or not. */
  readonly onDetail = output();

  protected async record(): Promise<void> {
    await this.pages.modal('CustomerDynamicFollowEditPage', { customer: this.order() }).closed;
    // A reload may have taken the row away meanwhile.
    if (!this.destroyRef.destroyed) this.onDetail.emit();
  }
}
