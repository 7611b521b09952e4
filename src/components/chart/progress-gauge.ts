import { Component, computed, input } from '@angular/core';

/** What it is, the figure, and more about it. */
export type GaugeTexts = [string, string, string];

const radius = 125;

/**
 * A half ring, or a whole one, that fills clockwise around a figure, with what it is above and more about it below. All of it
 * is one picture, as wide as its place: letters that a phone enlarges on their own would run into the ring.
 */
@Component({
  selector: 'progress-gauge',
  template: `
    <svg [attr.viewBox]="box()" aria-hidden="true">
      <path class="ground" [attr.d]="arc()" [attr.stroke-width]="stroke()" pathLength="100" />
      <path
        [attr.d]="arc()"
        [attr.stroke-width]="stroke()"
        pathLength="100"
        [style.stroke-dasharray]="share() + ' 200'"
        [class.empty]="!share()"
      />
      @for (text of texts(); track $index) {
        <text x="50%" [attr.y]="isWhole() ? '56%' : '75%'" [attr.dy]="lines[$index]">{{ text }}</text>
      }
    </svg>
  `,
  styleUrl: './progress-gauge.scss',
  host: { role: 'img', '[attr.aria-label]': "texts().join(' ')", '[class.whole]': 'isWhole()' },
})
export class ProgressGauge {
  readonly current = input.required<number>();
  readonly max = input(1);
  readonly stroke = input(15);
  readonly isWhole = input(false);
  readonly texts = input.required<GaugeTexts>();
  protected readonly lines = ['-2em', '0', '1.5em'];

  /** In percent; the ring is full at the maximum. */
  protected readonly share = computed(() => Math.min(100, Math.max(0, (100 * this.current()) / this.max())));
  private readonly inner = computed(() => radius - this.stroke() / 2);
  protected readonly arc = computed(() => {
    const [edge, inner] = [this.stroke() / 2, this.inner()];
    const ring = (to: string, isLarge: 0 | 1) => `A${inner} ${inner} 0 ${isLarge} 1 ${to}`;
    // No arc ends where it begins.
    if (this.isWhole()) return `M${radius} ${edge} ${ring(`${radius - 0.01} ${edge}`, 1)}`;
    return `M${edge} ${radius} ${ring(`${2 * radius - edge} ${radius}`, 0)}`;
  });
  protected readonly box = computed(
    () => `0 0 ${2 * radius} ${this.isWhole() ? 2 * radius : radius + this.stroke() / 2}`,
  );
}
