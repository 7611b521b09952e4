/*
 * Shows one address in a button that fills the view, with a close button above it. Two signals
 * drive the template: one switches the size, the other replaces the image with a message once
 * loading has failed.
 */
import { Component, input, signal } from '@angular/core';
import { close } from 'ionicons/icons';
import { injectLeave } from '@app/core/navigation/page-opener';
import { LightIcon } from '../page/light-icon';

/** A picture on the whole screen. A tap enlarges it, another one shows it whole again. */
@Component({
  selector: 'photo-viewer',
  imports: [LightIcon],
  template: `
    <button type="button" class="photo" [class.near]="isNear()" (click)="isNear.set(!isNear())">
      @if (hasFailed()) {
        照片加载失败
      } @else {
        <img [src]="address()" alt="照片" (error)="hasFailed.set(true)" />
      }
    </button>
    <button type="button" class="close" aria-label="关闭" (click)="leave()">
      <light-icon [icon]="closeIcon" />
    </button>
  `,
  styles: `
    :host {
      background: #000;
      color: #fff;
    }

    .photo {
      display: grid;
      width: 100%;
      height: 100%;
      overflow: auto;
      background: none;
      color: inherit;
      place-items: center;
    }

    img {
      width: 100%;
      height: 100%;
      object-fit: contain;
    }

    .near img {
      width: 250%;
      height: 250%;
      max-width: none;
    }

    .close {
      position: absolute;
      top: calc(var(--ion-safe-area-top) + 8px);
      right: 12px;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: rgba(0, 0, 0, 0.5);
      color: inherit;
      font-size: 1.75rem;
    }
  `,
})
export class PhotoViewer {
  readonly leave = injectLeave();
  readonly address = input.required<string>();
  /**
   * Sets the class "near", which draws the image at 250% of the frame: 400px of width become
   * 1000px, and the frame scrolls to reach the rest.
   */
  protected readonly isNear = signal(false);
  /**
   * Set by the image's error event and not set back here. The message takes the image's place, so
   * no further loading is tried.
   */
  protected readonly hasFailed = signal(false);
  protected readonly closeIcon = close;
}
