import { Component, computed, input } from '@angular/core';

/** The caption, the figure and a note. */
export type GaugeTexts = [string, string, string];

const radius = 125;

/**
 * A half or whole ring that fills clockwise around a figure, with a caption above the figure and a note below. The
 * texts are part of the picture and scale with it, because letters enlarged by the phone's settings would run into the
 * ring.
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
    // An arc that ends where it begins isn't drawn, so a whole ring stops just before its start.
    if (this.isWhole()) return `M${radius} ${edge} ${ring(`${radius - 0.01} ${edge}`, 1)}`;
    return `M${edge} ${radius} ${ring(`${2 * radius - edge} ${radius}`, 0)}`;
  });
  protected readonly box = computed(
    () => `0 0 ${2 * radius} ${this.isWhole() ? 2 * radius : radius + this.stroke() / 2}`,
  );
}
