import { Component, inject } from '@angular/core';
import {
  IonButtons,
  IonContent,
  IonHeader,
  IonItem,
  IonLabel,
  IonList,
  IonTitle,
  IonToolbar,
} from '@ionic/angular';
import { BackButton } from '@app/components/back-button/back-button';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Login } from '@app/core/session/login';

@Component({
  selector: 'page-setting-system',
  imports: [BackButton, IonButtons, IonContent, IonHeader, IonItem, IonLabel, IonList, IonTitle, IonToolbar],
  templateUrl: './setting-system.html',
})
export class SettingSystemPage {
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);

  protected async logout(): Promise<void> {
    await this.logins.logout();
    await this.pages.setRoot('LoginPage');
  }
}
