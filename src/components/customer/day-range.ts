/*
 * Shows two date fields and three preset buttons, but keeps no state of its own. Each change is
 * emitted as a pair, and the fields show it only when the parent passes the days back in.
 */
import { Component, input, output } from '@angular/core';
import { dateRange, type DatePreset } from '@app/domain/time/date-range';
import { DateField } from '../form/date-field';

type Day = string | null | undefined;
export type Days = readonly [Day, Day];

/** In a filter: a first and a last day, each for itself or both by a tap. */
@Component({
  selector: 'day-range',
  imports: [DateField],
  template: `
    <section>
      <h2 class="section-title">{{ title() }}</h2>
      <div class="range">
        <date-field placeholder="起始日期" [value]="first()" (valueChange)="changed.emit([$event, last()])" />
        <date-field placeholder="截止日期" [value]="last()" (valueChange)="changed.emit([first(), $event])" />
      </div>
      <div class="presets">
        @for (preset of presets; track preset) {
          <button type="button" (click)="changed.emit(rangeOf(preset))">{{ preset }}</button>
        }
      </div>
    </section>
  `,
  styleUrl: './customer-filter.scss',
})
export class DayRange {
  readonly title = input.required<string>();
  readonly first = input<Day>();
  readonly last = input<Day>();
  /**
   * Carries both days each time, so the receiver can replace its range as a whole. A change of one
   * field sends the other day along as it was.
   */
  readonly changed = output<Days>();

  protected readonly presets: DatePreset[] = ['今天', '本周', '本月'];
  protected readonly rangeOf = (preset: DatePreset) => dateRange(preset);
}
