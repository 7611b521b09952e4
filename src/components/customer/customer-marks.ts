/*
 * Shows a customer's intent level as an SVG picture, and each mark as a coloured word. A level
 * without a picture isn't lost: the template shows it as orange text instead.
 */
import { Component, computed, input } from '@angular/core';

const levelPictures = ['H', 'A', 'B', 'C', 'N'];

/** A customer's prospects at a glance: a picture of the intent level, then the given marks. */
@Component({
  selector: 'customer-marks',
  template: `
    @if (picture(); as picture) {
      <img [src]="picture" [alt]="level() + '级'" />
    } @else if (level()) {
      <span class="orange">{{ level() }}</span>
    }
    @for (mark of marks(); track mark) {
      <span [class]="colours[mark] ?? 'orange'">{{ mark }}</span>
    }
  `,
  styleUrl: './customer-marks.scss',
})
export class CustomerMarks {
  readonly level = input<string | null>();
  readonly marks = input<readonly string[]>([]);

  protected readonly colours: Partial<Record<string, string>> = { 战败: 'grey', 潜在: 'blue' };
  protected readonly picture = computed(() => {
    const level = this.level();
    // 'H' gives 'assets/fonts/H.svg'. 'D' has no picture and gives undefined, so its text is
    // shown; null shows neither.
    return level && levelPictures.includes(level) ? `assets/fonts/${level}.svg` : undefined;
  });
}
