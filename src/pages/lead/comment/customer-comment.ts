/*
 * Collects two texts in an edited record that starts from `typed`, and hands them back through
 * `callback`; it sends nothing to the server. `confirm` checks both, leaves the page and then
 * calls back, in that order.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { FormRow } from '@app/components/form/form-row';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave } from '@app/core/navigation/page-opener';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';

/** Why a lead was lost, and what the salesperson makes of it. */
export interface LossComment {
  reason?: string | null;
  self_opinion?: string | null;
}

/** Asks for the reason and a summary of a loss. The page that opens this one saves them. */
@Component({
  selector: 'page-customer-comment',
  imports: [FormRow, IonButton, IonContent, IonFooter, IonToolbar, PageHeader, TextField],
  template: `
    <page-header title="战败原因及总结" />
    <ion-content color="light">
      <div class="card">
        <form-row label="战败原因" [isRequired]="true">
          <text-field
            placeholder="点击录入"
            [value]="comment().reason"
            (valueChange)="edited.change({ reason: $event })"
          />
        </form-row>
        <form-row label="总结" [isRequired]="true" [isAbove]="true">
          <text-field
            kind="area"
            placeholder="点击录入"
            [rows]="10"
            [value]="comment().self_opinion"
            (valueChange)="edited.change({ self_opinion: $event })"
          />
        </form-row>
      </div>
    </ion-content>
    <ion-footer>
      <ion-toolbar><ion-button expand="block" (click)="confirm()">确定</ion-button></ion-toolbar>
    </ion-footer>
  `,
  styles: `
    ion-button {
      margin: 4px 16px;
    }
  `,
})
export class CustomerCommentPage {
  private readonly toasts = inject(Toasts);
  private readonly leave = injectLeave();

  /** What was typed before, when saving it has failed. */
  readonly typed = input<LossComment>({});
  /**
   * Gets both texts, neither of them empty. Only `confirm` calls it, so leaving the page in
   * another way tells the opener nothing.
   */
  readonly callback = input<(comment: LossComment) => unknown>();

  /**
   * Built from a function because inputs have no values yet while the fields are being set up.
   */
  protected readonly edited = new EditedRecord(() => this.typed());
  protected readonly comment = this.edited.value;

  constructor() {
    guardChanges(this.edited.isChanged);
  }

  protected async confirm(): Promise<void> {
    const { reason, self_opinion } = this.comment();
    // One field is named at a time: with both empty it is 战败原因, and 总结 follows only once the
    // reason is there.
    const missing = !reason ? '战败原因' : !self_opinion ? '总结' : undefined;
    if (missing) return this.toasts.refuse(`${missing}是必填项请填写完整`);
    // The page goes first, because the lead form starts saving in its callback and leaves its own
    // page after a success. By then this one must no longer lie on top.
    await this.leave();
    this.callback()?.({ reason, self_opinion });
  }
}
