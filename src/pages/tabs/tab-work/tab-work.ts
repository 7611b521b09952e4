import { Component } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

@Component({
  selector: 'page-tab-work',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
  templateUrl: './tab-work.html',
})
export class TabWorkPage {}
