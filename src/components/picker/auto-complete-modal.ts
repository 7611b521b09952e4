import { Component, computed, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { injectLeave } from '@app/core/navigation/page-opener';
import { EmptyListView } from '../page/empty-list-view';

/** Chooses one of many texts, which a keyword narrows down while it is typed. "取消" gives null. */
@Component({
  selector: 'auto-complete-modal',
  imports: [
    EmptyListView,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonItem,
    IonList,
    IonSearchbar,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './auto-complete-modal.html',
})
export class AutoCompleteModalComponent {
  protected readonly leave = injectLeave();

  readonly title = input('');
  readonly list = input<readonly string[]>([]);
  readonly keyword = input('');

  protected readonly typed = linkedSignal(() => this.keyword());
  protected readonly matches = computed(() => {
    const keyword = this.typed().toLocaleLowerCase();
    return keyword ? this.list().filter((text) => text.toLocaleLowerCase().includes(keyword)) : this.list();
  });
}
