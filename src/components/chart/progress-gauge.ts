import { Component, computed, input } from '@angular/core';

const radius = 125;

/** A half ring, or a whole one, that fills clockwise. It takes the width that it is given; what stands inside is its content. */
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
    </svg>
    <div><ng-content /></div>
  `,
  styleUrl: './progress-gauge.scss',
  host: { '[class.whole]': 'isWhole()' },
})
export class ProgressGauge {
  readonly current = input.required<number>();
  readonly max = input(1);
  readonly stroke = input(15);
  readonly isWhole = input(false);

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
