import { Component, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { useDarkStatusBar } from '@app/core/ui/dark-status-bar';

/**
 * The frame that list filters share; their sections are its content. Open a filter with `openFilter`, which gives it a
 * copy of the conditions to edit.
 */
@Component({
  selector: 'filter-popover',
  imports: [IonButton, IonContent, IonFooter, IonToolbar],
  templateUrl: './filter-popover.html',
  styleUrl: './filter-popover.scss',
})
export class FilterPopover {
  /** "重置" was tapped: the filter clears its conditions, or sets them back, at once. */
  readonly cleared = output();
  /** "查询" was tapped: the filter hands its conditions over and closes. */
  readonly applied = output();

  constructor() {
    useDarkStatusBar();
  }
}
