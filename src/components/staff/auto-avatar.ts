import { Component, computed, input, linkedSignal } from '@angular/core';
import { lastCharacter } from '@app/domain/text/characters';

const colours = ['#66BBDD', '#7766AA', '#669933', '#11AAFF', '#CC9999'];

/**
 * A person's picture, or a coloured disc with the last character of the name. The surrounding `font-size` sets its
 * size.
 */
@Component({
  selector: 'auto-avatar',
  template: `
    @if (picture(); as address) {
      <img [src]="address" alt="" (error)="picture.set(null)" />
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

  /** Null once the picture has failed to load. The disc is shown then. */
  protected readonly picture = linkedSignal(() => this.src());
  readonly getChar = computed(() => lastCharacter(this.name()?.trim() ?? '') || '#');
  readonly getBackgroundColor = computed(() => colours[this.getChar().charCodeAt(0) % colours.length]);
}
