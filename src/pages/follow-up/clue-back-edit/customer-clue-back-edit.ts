import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';

/** An empty page that only an old address leads to. Follow-ups are edited in `CustomerDynamicFollowEditPage`. */
@Component({
  selector: 'page-customer-clue-back-edit',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="CustomerClueBackEdit" />
    <ion-content />
  `,
})
export class CustomerClueBackEditPage {}
