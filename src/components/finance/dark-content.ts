import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';

/** The scrolling part of a page that shows its charts on a dark background. */
@Component({
  selector: 'dark-content',
  imports: [IonContent],
  template: `<ion-content><ng-content /></ion-content>`,
  styles: `
    :host {
      display: contents;
    }

    ion-content {
      --background: #16213a;
      --ion-background-color: #16213a;
      --ion-text-color: #fff;
      --ion-color-medium: #c9d2e0;
      --ion-color-primary: #7fb8ff;
      --ion-border-color: #3a4661;

      color: #fff;
    }
  `,
})
export class DarkContent {}
