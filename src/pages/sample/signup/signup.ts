/*
 * Draws a form with three fields that write into signals of this class. Submitting only has its
 * default action cancelled, and no method reads the typed texts.
 */
import { Component, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormRow } from '@app/components/form/form-row';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';

/**
 * What a form to sign up would look like. Accounts are made by the dealership, so it sends nothing. Only the sample
 * `WelcomePage` opens it.
 */
@Component({
  selector: 'page-signup',
  imports: [FormRow, IonButton, IonContent, PageHeader, TextField],
  template: `
    <page-header title="注册" />
    <ion-content color="light">
      <!-- By default, the browser would put the typed texts into the address and load the application again. -->
      <form novalidate (submit)="$event.preventDefault()">
        <div class="card">
          <form-row label="姓名"><text-field [(value)]="account.name" /></form-row>
          <form-row label="邮箱"><text-field kind="email" [(value)]="account.email" /></form-row>
          <form-row label="密码"><text-field [isSecret]="true" [(value)]="account.password" /></form-row>
        </div>
        <ion-button type="submit" expand="block">注册</ion-button>
      </form>
    </ion-content>
  `,
  styles: 'ion-button { margin: 24px 16px; }',
})
export class SignupPage {
  /**
   * The object itself stays the same; each two-way binding writes into the signal of its own
   * field. The fields start filled with sample values instead of being empty. The signals belong
   * to the page instance, so typed texts are gone once the page is created anew.
   */
  protected readonly account = {
    name: signal('示例用户'),
    email: signal('user@example.com'),
    password: signal('demo'),
  };
}
