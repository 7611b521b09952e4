/*
 * Lays out ready-made texts in lines whose figures are pushed apart and wrap when they don't fit.
 * It neither formats nor labels anything itself.
 */
import { Component, input } from '@angular/core';

/** Figures whose texts include their labels, two on a line: `[['售价：38.60万', '订金：0元'], …]`. */
@Component({
  selector: 'figure-lines',
  template: `
    @for (line of lines(); track $index) {
      <p>
        @for (figure of line; track $index) {
          <span>{{ figure }}</span>
        }
      </p>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 6px;
      padding: 12px 16px;
      font-size: 0.875rem;
      font-variant-numeric: tabular-nums;
      line-height: 1.4;
      overflow-wrap: anywhere;
    }

    p {
      display: flex;
      flex-wrap: wrap;
      gap: 6px 12px;
      justify-content: space-between;
      margin: 0;
    }
  `,
})
export class FigureLines {
  /**
   * Lines and figures are tracked by position, so the same text may occur more than once.
   */
  readonly lines = input.required<readonly (readonly string[])[]>();
}
