import { Component, inject } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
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
