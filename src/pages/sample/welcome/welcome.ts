/*
 * Offers two ways on, to sign up or to log in, and holds no state. Both use `push`, whereas the
 * tutorial comes here with `setFirst`.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { PageOpener } from '@app/core/navigation/page-opener';

/** Greets whoever has no account yet. Only the sample `TutorialPage` opens it. */
@Component({
  selector: 'page-welcome',
  imports: [IonButton, IonContent],
  template: `
    <ion-content>
      <div class="splash"></div>
      <img src="assets/img/appicon.png" alt="" width="128" height="128" />
      <h1>客户、合同和报表，随身掌握</h1>
      <ion-button expand="block" (click)="signup()">注册</ion-button>
      <ion-button class="login" expand="block" (click)="login()">登录</ion-button>
    </ion-content>
  `,
  styleUrl: './welcome.scss',
})
export class WelcomePage {
  private readonly pages = inject(PageOpener);

  protected signup(): Promise<void> {
    return this.pages.push('SignupPage');
  }

  /**
   * This is the ordinary login page, the one that logging out in the settings leads to as well.
   */
  protected login(): Promise<void> {
    return this.pages.push('LoginPage');
  }
}
