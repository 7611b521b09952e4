/*
 * Turns the typed description and mail address into a `mailto:` link, which the button in the
 * header opens. The link is computed from both fields, and the tap stores it as sent. Comparing
 * the stored link with the current one tells whether the page holds text that would be lost on
 * leaving.
 */
import { Component, computed, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormRow } from '@app/components/form/form-row';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';
import { AppConfig } from '@app/core/config/app-config';
import { guardChanges } from '@app/core/navigation/guard-changes';

/** Where the user describes a problem. The phone's mail application opens with the text, and he sends it there. */
@Component({
  selector: 'page-setting-feedback',
  imports: [FormRow, IonButton, IonContent, PageHeader, TextField],
  template: `
    <page-header title="问题反馈">
      <ion-button slot="end" strong [href]="sendUrl()" (click)="sent.set(sendUrl())">提交</ion-button>
    </page-header>
    <ion-content color="light">
      <div class="card">
        <form-row label="问题描述" [isAbove]="true">
          <text-field kind="area" placeholder="点击录入问题描述" [(value)]="body" />
        </form-row>
        <form-row label="邮箱" [isAbove]="true">
          <text-field kind="email" placeholder="请输入您常用的邮箱（可选）" [(value)]="email" />
        </form-row>
      </div>
    </ion-content>
  `,
})
export class SettingFeedbackPage {
  protected readonly body = signal('');
  protected readonly email = signal('');

  /** The address with the text that was last handed to the mail application. */
  protected readonly sent = signal('');

  constructor() {
    // A typed text counts as a change until the button is tapped, because then `sent` equals the
    // current link. One more letter makes them differ again. A mail address without a description
    // isn't guarded.
    guardChanges(() => !!this.body() && this.sent() !== this.sendUrl());
  }

  protected readonly sendUrl = computed(() => {
    const text = `${this.body()}\r\n\r\n来自${this.email()}`;
    const subject = encodeURIComponent('用户反馈');
    // The text has to be encoded: a bare `&` would end the body and a `#` would end the whole
    // query. Line breaks become `%0D%0A`.
    return `mailto:${AppConfig.get('feedback').email}?subject=${subject}&body=${encodeURIComponent(text)}`;
  });
}
