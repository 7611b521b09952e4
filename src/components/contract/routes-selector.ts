/*
 * Edits a route as three places and gives it back as one text. `splitRoute` turns the stored text
 * into places, `set` replaces one of them, and `select` checks and joins them. Closing leaves
 * without a value.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Toasts } from '@app/core/ui/toasts';
import { joinRoute, splitRoute } from '@app/domain/contract/routes';
import { FormRow } from '../form/form-row';
import { RegionSelect } from '../form/region-select';
import { PageHeader } from '../page/page-header';

/** The start, the waypoint and the end of a vehicle's way. Gives them as one text. */
@Component({
  selector: 'routes-selector',
  imports: [FormRow, IonButton, IonContent, PageHeader, RegionSelect],
  template: `
    <page-header title="选择路线">
      <ion-button slot="start" (click)="leave()">关闭</ion-button>
      <ion-button slot="end" strong (click)="select()">确定</ion-button>
    </page-header>
    <ion-content color="light">
      <div class="card">
        @for (label of labels; track label) {
          <form-row [label]="label" [isRequired]="label !== '途径点'">
            <region-select
              placeholder="点击选择"
              [value]="value()[$index]"
              (valueChange)="set($event, $index)"
            />
          </form-row>
        }
      </div>
    </ion-content>
  `,
})
export class RoutesSelectorComponent {
  private readonly toasts = inject(Toasts);
  readonly leave = injectLeave<string>();

  readonly transportRoutes = input<string | null>();

  /**
   * A label and its place share an index: the template reads `value()[$index]`, and `select` takes
   * the places at 0 and 2 as start and end. Another order of the labels would mix them up.
   */
  protected readonly labels = ['起点', '途径点', '终点'];
  protected readonly value = linkedSignal(() => splitRoute(this.transportRoutes()));

  /**
   * A cleared field arrives as null or undefined and is stored as an empty text, which `select`
   * recognises as missing. The other places are kept.
   */
  protected set(place: string | null | undefined, index: number): void {
    this.value.update((places) => places.map((own, other) => (other === index ? (place ?? '') : own)));
  }

  /**
   * The waypoint may stay empty. The start is checked first, so if both ends are missing, only the
   * message about the start appears. After a message the page stays open with its entries.
   */
  protected async select(): Promise<void> {
    const [start, , end] = this.value();
    if (!start) this.toasts.show('起点不能为空', 2000);
    else if (!end) this.toasts.show('终点不能为空', 2000);
    else await this.leave({ value: joinRoute(this.value()) });
  }
}
