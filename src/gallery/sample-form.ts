import { Component, inject } from '@angular/core';
import { AlertController } from '@ionic/angular/alert-controller';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave } from '@app/core/navigation/page-opener';

/** A page that asks before it is left, by its own button as by the phone's key. */
@Component({
  selector: 'app-sample-form',
  imports: [PageHeader, IonContent],
  template: `
    <page-header title="未保存的表单" />
    <ion-content />
  `,
})
export class SampleForm {
  private readonly alerts = inject(AlertController);
  private readonly leave = injectLeave();

  constructor() {
    inject(BackKey).guard(
      () => true,
      () => void this.ask(),
    );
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
