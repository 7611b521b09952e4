import { Component, DestroyRef, inject, input, output } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { ScheduleEntry } from '@app/domain/follow-up/schedule-entry';
import { CallButton } from '../customer/call-button';

/** A planned follow-up. A tap on the name opens its form, and the call button also dials the customer's number. */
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

  /** The follow-up. */
  readonly order = input.required<ScheduleEntry>();
  /** Emitted when the form has closed, whether or not it was saved. */
  readonly onDetail = output();

  protected async record(): Promise<void> {
    await this.pages.modal('CustomerDynamicFollowEditPage', { customer: this.order() }).closed;
    // A reload may have removed this row meanwhile.
    if (!this.destroyRef.destroyed) this.onDetail.emit();
  }
}
