import { Component, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BackButton } from '@app/components/page/back-button';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave } from '@app/core/navigation/page-opener';

/** A page that asks before it is left, by its own button as by the phone's key. */
@Component({
  selector: 'app-sample-form',
  imports: [BackButton, IonButtons, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start"><app-back-button /></ion-buttons>
        <ion-title>未保存的表单</ion-title>
      </ion-toolbar>
    </ion-header>
    <ion-content />
  `,
})
export class SampleForm {
  private readonly alerts = inject(AlertController);
  private readonly leave = injectLeave();

  constructor() {
    inject(BackKey).guard(() => void this.ask());
  }

  private async ask(): Promise<void> {
    const question = await this.alerts.create({
      header: '放弃修改？',
      buttons: [
        { text: '取消', role: 'cancel' },
        { text: '放弃', handler: () => void this.leave() },
      ],
    });
    await question.present();
  }
}
