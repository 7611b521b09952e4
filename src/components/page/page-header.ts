import { Component, input } from '@angular/core';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BackButton } from './back-button';

/**
 * A page's header: back button, title, and buttons with `slot="end"`. A button with `slot="start"` replaces the back
 * button, and an element marked `page-title` replaces the title. Other content stands below them.
 */
@Component({
  selector: 'page-header',
  imports: [BackButton, IonButtons, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar>
        <ion-buttons slot="start">
          <ng-content select="[slot=start]"><app-back-button [isClosable]="isClosable()" /></ng-content>
        </ion-buttons>
        <ion-title
          ><ng-content select="[page-title]">{{ title() }}</ng-content></ion-title
        >
        <ion-buttons slot="end"><ng-content select="[slot=end]" /></ion-buttons>
      </ion-toolbar>
      <ng-content />
    </ion-header>
  `,
  styles: `
    :host {
      display: contents;
    }

    /* The title is centred while there is room, and is cut off before it touches a button. */
    ion-toolbar::part(content) {
      flex: 0 1 auto;
    }

    ion-title {
      position: static;
      padding-inline: 8px;
    }

    ion-buttons {
      flex: 1 1 0;
    }

    ion-buttons[slot='end'] {
      justify-content: flex-end;
    }
  `,
})
export class PageHeader {
  readonly title = input('');
  /** Set if the page was opened without another one beneath it, and knows where to go when it is closed. */
  readonly isClosable = input(false);
}
