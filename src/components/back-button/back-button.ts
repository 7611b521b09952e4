import { Component, ElementRef, inject, signal, type AfterViewInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronBack } from 'ionicons/icons';
import { BackKey } from '@app/core/navigation/back-key';
import { PageOpener } from '@app/core/navigation/page-opener';

/** "返回" in a page's header, while there is something to go back to. It does what the phone's back key does. */
@Component({
  selector: 'app-back-button',
  imports: [IonButton, IonIcon],
  template: `
    @if (isShown()) {
      <ion-button (click)="backKey.press()"><ion-icon slot="start" [icon]="chevronBack" />返回</ion-button>
    }
  `,
  styles: `
    :host {
      display: flex;
    }

    ion-icon {
      margin-inline-end: 0;
    }
  `,
})
export class BackButton implements AfterViewInit {
  private readonly pages = inject(PageOpener);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly backKey = inject(BackKey);
  protected readonly isShown = signal(false);
  protected readonly chevronBack = chevronBack;

  ngAfterViewInit(): void {
    // Only now does the page lie on its stack.
    this.element.closest('.ion-page')?.addEventListener('ionViewWillEnter', async () => {
      this.isShown.set(await this.pages.canGoBack());
    });
  }
}
