/*
 * Shows a list of texts that shrinks as the keyword changes, and closes with the result. The
 * inputs give the list and the first keyword, `typed` holds the keyword from then on, and
 * `matches` follows from both.
 */
import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { PageHeader } from '../page/page-header';
import { injectLeave } from '@app/core/navigation/page-opener';
import { EmptyListView } from '../page/empty-list-view';
import { SearchField } from '../page/search-field';

/** Chooses one of many texts. Typing a keyword filters them. "取消" gives null. */
@Component({
  selector: 'auto-complete-modal',
  imports: [PageHeader, EmptyListView, IonButton, IonContent, IonItem, IonList, IonToolbar, SearchField],
  templateUrl: './auto-complete-modal.html',
})
export class AutoCompleteModalComponent {
  readonly leave = injectLeave<string | null>();

  readonly title = input('');
  readonly list = input<readonly string[]>([]);
  readonly keyword = input('');

  /**
   * Starts as the `keyword` input and can be overwritten by typing. A new input value replaces
   * what was typed.
   */
  protected readonly typed = linkedSignal(() => this.keyword());
  /**
   * Case doesn't matter: "an" finds both "Anna" and "Hans". An empty keyword gives the whole list.
   */
  protected readonly matches = computed(() => {
    const keyword = this.typed().toLocaleLowerCase();
    return keyword ? this.list().filter((text) => text.toLocaleLowerCase().includes(keyword)) : this.list();
  });
}
