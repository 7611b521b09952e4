import { Component, computed, input } from '@angular/core';

const radius = 125;

/** A half ring that fills clockwise. It takes the width that it is given; what stands inside is its content. */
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
})
export class ProgressGauge {
  readonly current = input.required<number>();
  readonly max = input(1);
  readonly stroke = input(15);

  /** In percent; the ring is full at the maximum. */
  protected readonly share = computed(() => Math.min(100, Math.max(0, (100 * this.current()) / this.max())));
  private readonly inner = computed(() => radius - this.stroke() / 2);
  protected readonly arc = computed(() => {
    const edge = this.stroke() / 2;
    return `M${edge} ${radius} A${this.inner()} ${this.inner()} 0 0 1 ${2 * radius - edge} ${radius}`;
  });
  protected readonly box = computed(() => `0 0 ${2 * radius} ${radius + this.stroke() / 2}`);
}
