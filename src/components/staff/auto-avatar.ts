import { Component, computed, input } from '@angular/core';

const colours = ['#66BBDD', '#7766AA', '#669933', '#11AAFF', '#CC9999'];

/** A person's picture, or a disc with the last character of the name. Its size is the `font-size` around it, doubled. */
@Component({
  selector: 'auto-avatar',
  template: `
    @if (src(); as src) {
      <img [src]="src" alt="" />
    } @else {
      <span [style.background]="getBackgroundColor()">{{ getChar() }}</span>
    }
  `,
  styles: `
    :host {
      display: inline-block;
      flex: none;
      width: 2.2em;
      height: 2.2em;
      vertical-align: middle;
    }

    img,
    span {
      display: grid;
      place-items: center;
      width: 100%;
      height: 100%;
      border-radius: 50%;
      color: #fff;
      object-fit: cover;
    }
  `,
  host: { 'aria-hidden': 'true' },
})
export class AutoAvatarComponent {
  readonly src = input<string | null>();
  readonly name = input<string | null>();

  readonly getChar = computed(() => this.name()?.slice(-1) || '#');
  readonly getBackgroundColor = computed(() => colours[this.getChar().charCodeAt(0) % colours.length]);
}
