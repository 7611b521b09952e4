import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';

/** Follow-ups have a form of their own; only an old address leads here. */
@Component({
  selector: 'page-customer-clue-back-edit',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="CustomerClueBackEdit" />
    <ion-content />
  `,
})
export class CustomerClueBackEditPage {}
