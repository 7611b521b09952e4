/*
 * Prepares the fields of a given `ListFilter` for its template and resets that filter. The
 * conditions stay in the filter's own signal, so a reset writes there and nothing has to be handed
 * back.
 */
import { Component, computed, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { useDarkStatusBar } from '@app/core/ui/dark-status-bar';
import { readTyped } from '@app/domain/text/typed-text';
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
  readonly filter = input.required<ListFilter<Conditions>>();
  protected readonly resets = signal(0);
  /** The texts are searched for, so they are read as in a search field. */
  protected readonly fields = computed(() =>
    this.filter()
      .fields()
      .map((field) => (field.kind === 'text' ? { ...field, tidy: readTyped } : field)),
  );

  constructor() {
    useDarkStatusBar();
  }

  protected reset(): void {
    const filter = this.filter();
    // Replaces the whole object instead of merging as `change` does, so conditions that `cleared`
    // leaves out are gone.
    filter.conditions.set(filter.cleared());
    // A count differs after each reset, so its readers are notified every time.
    this.resets.update((count) => count + 1);
  }
}
