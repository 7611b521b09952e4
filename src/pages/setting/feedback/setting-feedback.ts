import { Component, computed, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { PageHeader } from '@app/components/page/page-header';
import { AppConfig } from '@app/core/config/app-config';

/** A problem, handed to the phone's mail application, where the user sends it. */
@Component({
  selector: 'page-setting-feedback',
  imports: [PageHeader, FormsModule, IonButton, IonContent, IonInput, IonItem, IonList, IonTextarea],
  template: `
    <page-header title="问题反馈"
      ><ion-button slot="end" strong [href]="sendUrl()">提交</ion-button></page-header
    >
    <ion-content color="light">
      <ion-list inset>
        <ion-item>
          <ion-textarea aria-label="问题描述" placeholder="点击录入问题描述" [rows]="10" [(ngModel)]="body" />
        </ion-item>
        <ion-item lines="none">
          <ion-input
            aria-label="邮箱"
            type="email"
            placeholder="请输入您常用的邮箱（可选）"
            [(ngModel)]="email"
          />
        </ion-item>
      </ion-list>
    </ion-content>
  `,
})
export class SettingFeedbackPage {
  protected readonly body = signal('');
  protected readonly email = signal('');

  protected readonly sendUrl = computed(() => {
    const text = `${this.body()}\r\n\r\n来自${this.email()}`;
    const subject = encodeURIComponent('用户反馈');
    return `mailto:${AppConfig.get('feedback').email}?subject=${subject}&body=${encodeURIComponent(text)}`;
  });
}
