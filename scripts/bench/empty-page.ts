// The application's start is compared with this page, the smallest that can be built with the same frameworks.
import { Component, provideZonelessChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import {
  IonApp,
  IonButton,
  IonContent,
  IonHeader,
  IonTitle,
  IonToolbar,
  provideIonicAngular,
} from '@ionic/angular';

@Component({
  selector: 'app-root',
  imports: [IonApp, IonButton, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-app>
      <ion-header>
        <ion-toolbar><ion-title>空白页</ion-title></ion-toolbar>
      </ion-header>
      <ion-content><ion-button>按钮</ion-button></ion-content>
    </ion-app>
  `,
})
class EmptyPage {}

void bootstrapApplication(EmptyPage, {
  providers: [provideZonelessChangeDetection(), provideIonicAngular({ mode: 'ios' })],
});
