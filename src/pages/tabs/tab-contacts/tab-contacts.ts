import { Component } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

@Component({
  selector: 'page-tab-contacts',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
  templateUrl: './tab-contacts.html',
})
export class TabContactsPage {}
