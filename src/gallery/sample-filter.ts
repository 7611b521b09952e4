import { Component, model } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { FilterPopover } from '@app/components/page/filter-popover';
import { injectLeave } from '@app/core/navigation/page-opener';

@Component({
  selector: 'app-sample-filter',
  imports: [FilterPopover, FormsModule, IonItem, IonList, IonRadio, IonRadioGroup],
  template: `
    <filter-popover (cleared)="value.set({ level: '' })" (applied)="leave({ value: value() })">
      <ion-radio-group [(ngModel)]="value().level">
        <ion-list>
          @for (level of ['H', 'A', 'B', 'C']; track level) {
            <ion-item
              ><ion-radio [value]="level">{{ level }}级</ion-radio></ion-item
            >
          }
        </ion-list>
      </ion-radio-group>
    </filter-popover>
  `,
})
export class SampleFilter {
  readonly leave = injectLeave<{ level: string }>();
  readonly value = model({ level: '' });
}
