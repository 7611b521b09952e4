import { Component } from '@angular/core';
import { IonContent, IonHeader, IonTitle, IonToolbar } from '@ionic/angular';

@Component({
  selector: 'page-tab-calendar',
  imports: [IonContent, IonHeader, IonTitle, IonToolbar],
  templateUrl: './tab-calendar.html',
})
export class TabCalendarPage {}
