/*
 * Offers a searchable list of companies, served from memory in pages as a server would serve it.
 * The loader calls back with a page number and a keyword, waits briefly, then rejects or returns
 * one slice. Tapping a company leaves with its name as the value; the save button sends a request
 * and leaves the picker open.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { PickerFrame } from '@app/components/picker/picker-frame';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';

const pageSize = 20;
const names = Array.from({ length: 45 }, (_, index) => `第${index + 1}运输有限公司`);
// Replaces the second name with a long one that lacks '运输有限公司', so searching for that text finds
// 44 of the 45.
names[1] = '内蒙古自治区鄂尔多斯市准格尔旗薛家湾镇兴隆矿区大宗货物道路运输有限责任公司';

@Component({
  selector: 'app-sample-picker',
  imports: [IonButton, IonItem, IonLabel, PickerFrame],
  template: `
    <picker-frame title="选择公司" placeholder="名称" [loader]="companies">
      <ion-button slot="end" (click)="save()">保存</ion-button>
      @for (name of companies.list(); track name) {
        <ion-item button [detail]="false" (click)="leave({ value: name })">
          <ion-label>{{ name }}</ion-label>
        </ion-item>
      }
    </picker-frame>
  `,
})
export class SamplePicker {
  private readonly api = inject(Api);
  readonly leave = injectLeave<string>();
  readonly isFailing = input(false);

  protected readonly companies = new ListLoader(async (pageNo, keyword) => {
    await new Promise((resolve) => setTimeout(resolve, 300));
    // Checked after the delay, so a failure arrives as late as an answer would.
    if (this.isFailing()) return Promise.reject('连接服务器出现问题，请稍后再试');
    const found = names.filter((name) => name.includes(keyword));
    // Pages count from 1: 45 matches give 20, 20 and 5 rows, page 3 being slice(40, 60). The total
    // counts matches before slicing. An empty keyword matches every name.
    return { rows: found.slice((pageNo - 1) * pageSize, pageNo * pageSize), total: found.length };
  });

  /** Sends a request, as a form does when it is saved. */
  protected save(): void {
    this.api.get(ApiEndpoints.Crm.Init).catch(this.api.defaultCatchHandler);
  }
}
