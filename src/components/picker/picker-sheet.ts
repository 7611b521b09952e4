/*
 * Lays out a row of buttons above the projected choices. "取消" closes the sheet here, without a
 * value, while the other two buttons only emit. The picker around it knows the choice, so it has
 * to listen and leave with its own result.
 */
import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectLeave } from '@app/core/navigation/page-opener';

/**
 * The frame of a sheet that rises from the bottom of the screen: the buttons "取消" and "完成", and the choices below them.
 */
@Component({
  selector: 'picker-sheet',
  imports: [IonButton],
  template: `
    <div class="buttons">
      <ion-button fill="clear" color="medium" (click)="leave()">取消</ion-button>
      @if (isClearable()) {
        <ion-button fill="clear" color="medium" (click)="cleared.emit()">清除</ion-button>
      }
      <ion-button fill="clear" strong (click)="done.emit()">完成</ion-button>
    </div>
    <ng-content />
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      max-height: 100%;
      padding-bottom: var(--ion-safe-area-bottom);
      background: var(--ion-background-color, #fff);
    }

    .buttons {
      display: flex;
      flex: none;
      justify-content: space-between;
      padding: 4px 8px;
      border-bottom: 1px solid var(--ion-border-color);
    }

    ion-button {
      min-height: 44px;
    }
  `,
})
export class PickerSheet {
  protected readonly leave = injectLeave();
  /**
   * Shows "清除", for pickers where having no value is a valid result.
   */
  readonly isClearable = input(false);
  /**
   * The picker decides what this means; the date sheet answers with null.
   */
  readonly cleared = output();
  readonly done = output();
}
