import { Component, ElementRef, inject, input, signal, type AfterViewInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { chevronBack } from 'ionicons/icons';
import { BackKey } from '@app/core/navigation/back-key';

/**
 * The button "返回" in a page's header. If there is no page to go back to, it is "关闭", but only on pages that know where
 * to go then. It does the same as the phone's back key.
 */
@Component({
  selector: 'app-back-button',
  imports: [IonButton, IonIcon],
  template: `
    @if (isShown()) {
      <ion-button (click)="backKey.leavePage()"
        ><ion-icon slot="start" [icon]="chevronBack" aria-hidden="true" />返回</ion-button
      >
    } @else if (isClosable()) {
      <ion-button (click)="backKey.leavePage()">关闭</ion-button>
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
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  protected readonly backKey = inject(BackKey);
  readonly isClosable = input(false);
  protected readonly isShown = signal(false);
  protected readonly chevronBack = chevronBack;

  ngAfterViewInit(): void {
    // Whether there is a page beneath this one is only known when this page enters.
    const page = this.element.closest('.ion-page');
    page?.addEventListener('ionViewWillEnter', () => {
      this.isShown.set(page.matches('.can-go-back, ion-modal *'));
    });
  }
}
