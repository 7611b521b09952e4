import { Component, inject } from '@angular/core';
import { IonContent, IonHeader, IonItem, IonLabel, IonList, IonTitle, IonToolbar } from '@ionic/angular';
import { PageOpener } from '@app/core/navigation/page-opener';

@Component({
  selector: 'page-tab-me',
  imports: [IonContent, IonHeader, IonItem, IonLabel, IonList, IonTitle, IonToolbar],
  templateUrl: './tab-me.html',
})
export class TabMePage {
  protected readonly pages = inject(PageOpener);
}
