import { Directive, output } from '@angular/core';

/**
 * Reports taps on an element that isn't a button, such as a fact that the user mainly reads: `<b (tapped)="tell()">`.
 */
@Directive({ selector: '[tapped]', host: { '(click)': 'tapped.emit()' } })
export class Tapped {
  readonly tapped = output();
}
