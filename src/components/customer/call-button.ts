/*
 * Renders a round link whose `tel:` address is built from the bound number. It shows just an icon,
 * so the spoken label carries the name.
 */
import { Component, input } from '@angular/core';
import { call } from 'ionicons/icons';
import { LightIcon } from '../page/light-icon';

/** Hands a number to the phone's dialer. */
@Component({
  selector: 'call-button',
  imports: [LightIcon],
  template: `
    <a [href]="'tel:' + (mobile() ?? '')" [attr.aria-label]="'拨打' + (name() ?? '')">
      <light-icon [icon]="call" />
    </a>
  `,
  styles: `
    a {
      display: grid;
      place-items: center;
      width: 44px;
      height: 44px;
      border-radius: 50%;
      background: rgba(var(--ion-color-primary-rgb), 0.1);
      color: var(--ion-color-primary);
      font-size: 1.25rem;
    }
  `,
})
export class CallButton {
  /**
   * Null or undefined counts as an empty text, otherwise the address would read 'tel:null'.
   */
  readonly mobile = input<string | null>();
  readonly name = input<string | null>();
  protected readonly call = call;
}
