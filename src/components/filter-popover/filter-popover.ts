import { Component, inject, output, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { Screen } from '@app/phone/screen';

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
export class FilterPopover implements OnInit, OnDestroy {
  private readonly screen = inject(Screen);

  /** "重置" was tapped: the filter clears its conditions, or sets them back, at once. */
  readonly cleared = output();
  /** "查询" was tapped: the filter hands its conditions over and closes. */
  readonly applied = output();

  /** The panel is white up to the phone's edge, so the status bar's text must be dark over it. */
  ngOnInit(): void {
    void this.screen.setStatusBarText('dark');
  }

  ngOnDestroy(): void {
    void this.screen.setStatusBarText('light');
  }
}
