/*
 * Shows one ranking row as a card of label and value lines, one line for each figure handed in.
 * The caller decides which figures appear, and the lines are worked out again when the row or the
 * figures change.
 */
import { Component, computed, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { RankRow } from '@app/domain/report/ranks';
import { figureText, type Figure } from '@app/domain/report/rankings';
import { AmountLines } from '../finance/amount-lines';
import { ReportCard } from './report-card';

/** All figures of one row of a ranking. */
@Component({
  selector: 'row-figures',
  imports: [AmountLines, IonContent, ReportCard],
  template: `
    <ion-content color="light">
      <report-card [title]="title()"><amount-lines [lines]="lines()" /></report-card>
    </ion-content>
  `,
  styles: ':host { display: contents; }',
})
export class RowFigures {
  readonly title = input<RankRow[string]>();
  readonly row = input.required<RankRow>();
  readonly figures = input.required<readonly Figure[]>();

  /**
   * The lines keep the order of `figures`, and an empty list leaves the card without lines.
   */
  protected readonly lines = computed(() =>
    this.figures().map((figure) => ({ label: figure.label, value: figureText(this.row(), figure) })),
  );
}
