/*
 * Shows a short text, with an icon above it unless `isPart` is set. The same input puts the class
 * `part` on the host, which replaces the wide padding by a minimum height of 64px, the one that
 * `AnswerView` gives its loading text.
 */
import { Component, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { albumsOutline } from 'ionicons/icons';

/** Shown in place of a list's rows when there are none. */
@Component({
  selector: 'empty-list-view',
  imports: [IonIcon],
  template: `
    @if (!isPart()) {
      <ion-icon [icon]="albumsOutline" aria-hidden="true" />
    }
    {{ text() }}
  `,
  styles: `
    :host {
      display: flex;
      flex-direction: column;
      align-items: center;
      gap: 12px;
      padding: 72px 24px;
      color: var(--ion-color-medium);
      font-size: 0.875rem;
      text-align: center;
    }

    :host(.part) {
      justify-content: center;
      min-height: 64px;
      padding: 0;
    }

    ion-icon {
      font-size: 2.75rem;
      opacity: 0.5;
    }
  `,
  host: { '[class.part]': 'isPart()' },
})
export class EmptyListView {
  readonly text = input('暂无符合条件的数据');
  /** Only one line, for a card among others. */
  readonly isPart = input(false);
  /**
   * The template can read members of the class but not imports, so the icon needs a field.
   */
  protected readonly albumsOutline = albumsOutline;
}
