import { Component, input } from '@angular/core';

/** How soon somebody means to buy, as its content says in words. It has the colours of the pictures in `customer-marks`. */
@Component({
  selector: 'level-mark',
  template: `<span [class]="'level-' + level()"><ng-content /></span>`,
  styles: `
    span {
      white-space: nowrap;
    }

    .level-H,
    .level-A,
    .level-B,
    .level-C,
    .level-N {
      padding: 2px 6px;
      border-radius: 5px;
      background: var(--ion-color-medium);
      color: #fff;
      font-size: 0.75rem;
      font-weight: 600;
    }

    .level-H {
      background: var(--ion-color-danger);
    }

    .level-A {
      background: var(--status-warning);
    }

    .level-B {
      background: var(--status-good);
    }

    .level-C {
      background: var(--ion-color-primary);
    }
  `,
})
export class LevelMark {
  readonly level = input<string | null>();
}
