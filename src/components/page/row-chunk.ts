import { NgTemplateOutlet } from '@angular/common';
import { Component, ElementRef, inject, input, signal, type TemplateRef } from '@angular/core';

export interface RowContext<Row> {
  $implicit: Row;
}

/** Some rows of a long list, drawn while they are near the visible part; otherwise only their height remains. */
@Component({
  selector: 'row-chunk',
  imports: [NgTemplateOutlet],
  template: `
    @if (isNear()) {
      @for (row of rows(); track $index) {
        <ng-container [ngTemplateOutlet]="template()" [ngTemplateOutletContext]="{ $implicit: row }" />
      }
    }
  `,
  styles: ':host { display: block; }',
  host: { '[style.height.px]': 'isNear() ? null : height() || 64 * rows().length' },
})
export class RowChunk<Row> {
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly rows = input.required<readonly Row[]>();
  readonly template = input.required<TemplateRef<RowContext<Row>>>();

  readonly isNear = signal(false);
  /** The height when the rows were last drawn. Before that, an estimate, or 0 if there is none yet. */
  readonly height = signal(0);
}
