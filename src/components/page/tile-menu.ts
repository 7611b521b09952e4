/*
 * Draws a screen-filling menu of picture buttons with a close button below them, and tells its
 * parent what was tapped. The tiles are anchored to the bottom, so further rows grow upwards. A
 * tap changes nothing in the menu itself: the parent has to act on `chosen` and `closed`, and to
 * take the menu away.
 */
import { Component, input, output } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { close } from 'ionicons/icons';

export interface Tile {
  /**
   * Also the key by which the template tracks the tiles, so it has to differ between the tiles of
   * one menu.
   */
  title: string;
  /** The name of a picture in `assets/imgs/apps`, without its ending. */
  icon: string;
}

/** A menu on the whole screen, with its tiles within reach of the thumb. Further content stands above the tiles. */
@Component({
  selector: 'tile-menu',
  imports: [IonContent, IonIcon],
  template: `
    <ion-content>
      <ng-content />
      <div class="tiles">
        @for (tile of tiles(); track tile.title) {
          <button type="button" (click)="chosen.emit(tile)">
            <img [src]="'assets/imgs/apps/' + tile.icon + '.png'" alt="" width="56" height="56" />
            {{ tile.title }}
          </button>
        }
      </div>
      <button type="button" class="close" aria-label="关闭" (click)="closed.emit()">
        <ion-icon [icon]="closeIcon" aria-hidden="true" />
      </button>
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }

    ion-content {
      --background: rgba(255, 255, 255, 0.72);
    }

    button {
      background: none;
      color: inherit;
      font: inherit;
    }

    .tiles {
      position: absolute;
      right: 16px;
      bottom: calc(var(--ion-safe-area-bottom) + 96px);
      left: 16px;
      display: grid;
      grid-template-columns: repeat(var(--tiles-in-a-row, 3), 1fr);
      gap: 24px 0;
      font-size: 0.875rem;
    }

    img {
      display: block;
      margin: 0 auto 8px;
    }

    .close {
      position: absolute;
      bottom: calc(var(--ion-safe-area-bottom) + 8px);
      left: 50%;
      width: 44px;
      height: 44px;
      color: var(--ion-color-medium);
      font-size: 1.75rem;
      transform: translateX(-50%);
    }
  `,
})
export class TileMenu<Choice extends Tile> {
  /**
   * Three stand in a row unless `--tiles-in-a-row` is set, so four tiles take two rows.
   */
  readonly tiles = input.required<readonly Choice[]>();
  /**
   * Emits the very object from `tiles`, so a parent can put fields of its own into its tiles and
   * read them here.
   */
  readonly chosen = output<Choice>();
  readonly closed = output();
  /**
   * A template reaches only members of its class, so the imported icon needs a field.
   */
  protected readonly closeIcon = close;
}
