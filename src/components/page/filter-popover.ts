import { Component, computed, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { useDarkStatusBar } from '@app/core/ui/dark-status-bar';
import { FormPanel } from '../form/form-panel';
import type { ListFilter } from './list-filter';

/** What every `ListFilter` looks like. */
@Component({
  selector: 'filter-popover',
  imports: [FormPanel, IonButton, IonContent, IonFooter, IonToolbar],
  templateUrl: './filter-popover.html',
  styleUrl: './filter-popover.scss',
})
export class FilterPopover<Conditions extends object> {
  readonly filter = input.required<ListFilter<Conditions>>();
  protected readonly fields = computed(() => this.filter().fields());

  constructor() {
    useDarkStatusBar();
  }
}
