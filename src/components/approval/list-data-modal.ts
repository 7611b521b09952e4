/*
 * Shows one segment for each record list in `data` and gives all of them the same `fieldStock`.
 * The segments can open this modal again for lists further inside, so nested records are reached
 * level by level, each on its own modal.
 */
import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { FieldStock } from '@app/domain/approval/field-config';
import type { RecordList } from '@app/domain/approval/record-lists';
import { PageHeader } from '../page/page-header';
import { ListDataSegmentComponent } from './list-data-segment';

/** Shows the lists of records that belong to a field of a document. */
@Component({
  selector: 'list-data-modal',
  imports: [IonButton, IonContent, ListDataSegmentComponent, PageHeader],
  template: `
    <page-header [title]="title()">
      <ion-button slot="start" (click)="close()">关闭</ion-button>
    </page-header>
    <ion-content color="light">
      @for (part of data(); track $index) {
        <list-data-segment
          [title]="part.title"
          [list]="part.list"
          [fields]="part.fields"
          [fieldStock]="fieldStock()"
        />
      }
    </ion-content>
  `,
})
export class ListDataModalComponent {
  /**
   * Called without a value, as the segment that opens this modal waits for it but uses no result.
   */
  protected readonly close = injectLeave();

  readonly title = input('');
  readonly data = input<readonly RecordList[]>([]);
  readonly fieldStock = input<FieldStock>();
}
