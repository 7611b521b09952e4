import { Component, input, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonList } from '@ionic/angular/ion-list';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import { EmptyListView } from '../empty-list-view/empty-list-view';

/**
 * The frame that pickers share. The rows are its content, buttons for the header's end carry `slot="end"`. The picker
 * hands its choice back through its own `injectLeave`; closing it without a choice gives no value, which changes nothing.
 */
@Component({
  selector: 'picker-frame',
  imports: [
    EmptyListView,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonList,
    IonRefresher,
    IonRefresherContent,
    IonSearchbar,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './picker-frame.html',
  styles: ':host { display: contents; }',
})
export class PickerFrame implements OnInit {
  private readonly leave = injectLeave();

  readonly title = input.required<string>();
  readonly closeText = input('关闭');
  /** What "关闭" hands back, for the few pickers where that is a choice too. */
  readonly closeValue = input<unknown>();
  /** Without a placeholder there is no search. */
  readonly placeholder = input<string>();
  /** The frame has it load and search. Without one, the rows come whole and stay as they are. */
  readonly loader = input<ListLoader<unknown>>();
  /** A search isn't covered by the loading indicator. */
  readonly searchesQuietly = input(false);
  readonly emptyText = input<string>();

  private lastSearch = '';

  ngOnInit(): void {
    void this.loader()?.reload({ overlay: true });
  }

  protected close(): Promise<void> {
    return this.leave({ value: this.closeValue() });
  }

  /** Hears the text when it is committed or cleared, not at each keystroke. */
  protected search(text: string | null | undefined): void {
    if ((text ?? '') === this.lastSearch) return;
    this.lastSearch = text ?? '';
    void this.loader()?.search(this.lastSearch, { overlay: !this.searchesQuietly() });
  }
}
