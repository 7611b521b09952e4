/*
 * Draws a share as a coloured part of a grey track. The host clips its content, so a share above 1
 * looks like a full bar.
 */
import { Component, input } from '@angular/core';

/** A share, from 0 to 1, as a bar. The level, from 1 (best) to 4, sets its colour. */
@Component({
  selector: 'share-bar',
  template: `<span [style.width.%]="100 * share()" [style.color]="colours[level() - 1]"></span>`,
  styles: `
    :host {
      display: block;
      overflow: hidden;
      height: 8px;
      border-radius: 4px;
      background: var(--ion-color-light);
    }

    span {
      display: block;
      height: 100%;
      border-radius: 4px;
      background: linear-gradient(to right, transparent, rgba(var(--ion-color-light-rgb), 0.5)) currentcolor;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class ShareBar {
  readonly share = input.required<number>();
  readonly level = input(4);
  /**
   * Indexed by `level() - 1`, so the default level 4 takes the last colour. A level outside 1 to 4
   * finds none, and the bar takes the inherited text colour.
   */
  protected readonly colours = ['#fa697c', '#fab23e', '#64c88c', '#2d87cc'];
}
