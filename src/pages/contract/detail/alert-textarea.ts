import { Component, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormRow } from '@app/components/form/form-row';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave } from '@app/core/navigation/page-opener';

/** Asks for a remark of some length. */
@Component({
  selector: 'alert-textarea',
  imports: [FormRow, IonButton, IonContent, PageHeader, TextField],
  template: `
    <page-header title="备注">
      <ion-button slot="start" (click)="close()">关闭</ion-button>
      <ion-button slot="end" strong (click)="leave({ value: text() ?? '' })">保存</ion-button>
    </page-header>
    <ion-content color="light">
      <form-row class="card" label="备注" [isAbove]="true">
        <text-field kind="area" placeholder="点击录入" [(value)]="text" />
      </form-row>
    </ion-content>
  `,
})
export class AlertTextareaComponent {
  readonly leave = injectLeave<string>();
  protected readonly text = signal<string | null | undefined>('');
  protected readonly close = guardChanges(() => !!this.text());
}
