import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';

/** The smallest possible page. How long other pages take to open is compared with it. */
@Component({
  selector: 'app-empty-page',
  imports: [IonContent, PageHeader],
  template: `
    <page-header title="空白页" />
    <ion-content />
  `,
})
export class EmptyPage {}
