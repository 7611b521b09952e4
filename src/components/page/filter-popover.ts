import { Component, computed, ElementRef, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { useDarkStatusBar } from '@app/core/ui/dark-status-bar';
import { Toasts } from '@app/core/ui/toasts';
import { findWrongNumber, notANumber } from '@app/core/ui/wrong-number';
import { FormPanel } from '../form/form-panel';
import type { ListFilter } from './list-filter';

/** The common template of all `ListFilter`s. */
@Component({
  selector: 'filter-popover',
  imports: [FormPanel, IonButton, IonContent, IonFooter, IonToolbar],
  templateUrl: './filter-popover.html',
  styleUrl: './filter-popover.scss',
})
export class FilterPopover<Conditions extends object> {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly toasts = inject(Toasts);

  readonly filter = input.required<ListFilter<Conditions>>();
  protected readonly resets = signal(0);
  protected readonly fields = computed(() => this.filter().fields());

  constructor() {
    useDarkStatusBar();
  }

  protected reset(): void {
    const filter = this.filter();
    filter.conditions.set(filter.cleared());
    this.resets.update((count) => count + 1);
  }

  protected query(): unknown {
    const wrongNumber = findWrongNumber(this.element);
    return wrongNumber ? this.toasts.refuse(notANumber(wrongNumber.value)) : this.filter().query();
  }
}
