/*
 * Edits a list of places, each held in a writable signal of its own inside the signal `data`.
 * Adding and removing replace the outer array, while choosing a region sets just the signal of
 * that row. `save` reads the names out of the signals again and leaves with them as an array,
 * although they came in as one text.
 */
import { Component, input, linkedSignal, signal, type WritableSignal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { injectLeave } from '@app/core/navigation/page-opener';
import { lastPlace } from '@app/domain/contract/routes';
import { addCircleOutline, trashOutline } from 'ionicons/icons';
import { FormRow } from '../form/form-row';
import { RegionSelect } from '../form/region-select';
import { LightIcon } from '../page/light-icon';
import { PageHeader } from '../page/page-header';

/** The places that a vehicle passes on its way. Gives their names. */
@Component({
  selector: 'select-lines',
  imports: [FormRow, IonButton, IonContent, LightIcon, PageHeader, RegionSelect],
  template: `
    <page-header title="途中地点">
      <ion-button slot="start" (click)="leave()">关闭</ion-button>
      <ion-button slot="end" strong (click)="save()">确认</ion-button>
    </page-header>
    <ion-content color="light">
      <div class="card">
        <button type="button" class="add" (click)="add()">
          添加途中城市<light-icon [icon]="icons.add" />
        </button>
        @for (place of data(); track place) {
          <form-row [label]="'途中城市' + ($index + 1)">
            <region-select
              placeholder="点击选择"
              [value]="place()"
              (valueChange)="place.set(lastPlace($event))"
            />
            <button
              type="button"
              class="takes-away"
              [attr.aria-label]="'删除途中城市' + ($index + 1)"
              (click)="remove(place)"
            >
              <light-icon [icon]="icons.remove" />
            </button>
          </form-row>
        }
      </div>
    </ion-content>
  `,
  styles: `
    button {
      min-width: 44px;
      min-height: 44px;
      background: none;
      color: var(--ion-color-primary);
      font-size: 1rem;
    }

    .add {
      display: flex;
      align-items: center;
      justify-content: space-between;
      width: 100%;
      padding-inline: 16px;
    }
  `,
})
export class SelectLinesComponent {
  readonly leave = injectLeave<string[]>();

  /** The names as they are stored, joined by commas. */
  readonly waysPoint = input<string | null>();

  /**
   * The signals give the rows an identity: the template tracks them, so two places with the same
   * name stay apart and a row survives a change of its name. Empty parts are dropped, so 'A,,B'
   * gives two places, and null or an empty text gives none.
   */
  protected readonly data = linkedSignal((): readonly WritableSignal<string>[] =>
    (this.waysPoint() ?? '')
      .split(',')
      .filter(Boolean)
      .map((name) => signal(name)),
  );
  /**
   * A template reaches only members of its class, so the imported function needs this field.
   */
  protected readonly lastPlace = lastPlace;
  protected readonly icons = { add: addCircleOutline, remove: trashOutline };

  /**
   * The new row starts without a name. If it is never filled in, `save` leaves it out.
   */
  protected add(): void {
    this.data.update((places) => [...places, signal('')]);
  }

  /**
   * Compares the signals and not their names. Of two rows with the same name, just the tapped one
   * goes.
   */
  protected remove(place: WritableSignal<string>): void {
    this.data.update((places) => places.filter((other) => other !== place));
  }

  /**
   * Rows with 'A', '' and 'B' give ['A', 'B']. If no name is left, the value is an empty array,
   * unlike closing, which gives no value at all.
   */
  protected save(): Promise<void> {
    const names = this.data().map((place) => place());
    return this.leave({ value: names.filter(Boolean) });
  }
}
