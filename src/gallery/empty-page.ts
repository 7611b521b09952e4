import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';

/** The least that a page can be: what it costs to open another one is measured beside it. */
@Component({
  selector: 'app-empty-page',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="空白页" />
    <ion-content />
  `,
})
export class EmptyPage {}
