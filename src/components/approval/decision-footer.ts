/*
 * Reports the user's choice through one output: true for 同意, false for 不同意. It neither stores nor
 * sends the decision; the parent, such as `ApprovalFrame`, acts on the emitted value.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** The buttons below a document with which the user agrees or refuses. */
@Component({
  selector: 'decision-footer',
  imports: [IonButton, IonFooter, IonToolbar],
  template: `
    <ion-footer>
      <ion-toolbar>
        <div>
          <ion-button color="danger" expand="block" [disabled]="isDisabled()" (click)="decided.emit(false)">
            不同意
          </ion-button>
          <ion-button expand="block" [disabled]="isDisabled()" (click)="decided.emit(true)">同意</ion-button>
        </div>
      </ion-toolbar>
    </ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }

    div {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 12px;
      padding: 4px 16px;
    }
  `,
})
export class DecisionFooter {
  /**
   * Blocks both buttons at once, so refusing is held back just like agreeing. `ApprovalFrame`
   * keeps it true until everything to be read has come.
   */
  readonly isDisabled = input(false);
  readonly decided = output<boolean>();
}
