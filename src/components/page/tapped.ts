import { Directive, output } from '@angular/core';

/** Tells of taps on what is only read, for owners who care: `<b (tapped)="tell()">`. */
@Directive({ selector: '[tapped]', host: { '(click)': 'tapped.emit()' } })
export class Tapped {
  readonly tapped = output();
}
