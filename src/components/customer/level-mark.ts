/*
 * Draws the projected text as a small badge whose background follows the level. Without any
 * content, the badge is hidden.
 */
import { Component, computed, input } from '@angular/core';

/** Colours its text by a customer's intent level. */
@Component({
  selector: 'level-mark',
  template: `<span [class]="colour()"><ng-content /></span>`,
  styles: `
    span {
      padding: 2px 6px;
      border-radius: 5px;
      background: var(--ion-color-medium);
      color: #fff;
      font-size: 0.75rem;
      font-weight: 600;
      white-space: nowrap;
    }

    span:empty {
      display: none;
    }

    .near {
      background: var(--ion-color-danger);
    }

    .good {
      background: var(--status-good);
    }
  `,
})
export class LevelMark {
  readonly level = input<string | null>();
  readonly goodLevels = input<readonly string[]>(['A', 'B', 'C', 'D', '成交']);

  protected readonly colour = computed(() => {
    const level = this.level() ?? '';
    // 'H' is tested first, so it stays 'near' even if `goodLevels` contains it. With the default
    // list, 'B' gives 'good', while 'N' or null gives no class and keeps the grey background.
    return level === 'H' ? 'near' : this.goodLevels().includes(level) ? 'good' : undefined;
  });
}
