import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { dayOf, today } from '@app/domain/time/days';
import { pickDate } from '../picker/pick';
import type { DateUnit } from '../picker/date-sheet';
import { ChoiceButton } from './choice-button';
import { ValueControl } from './value-control';

const lengths: Record<DateUnit, number> = { day: 10, month: 7, year: 4 };

/** A form's field for a day ("YYYY-MM-DD"), a month ("YYYY-MM") or a year ("YYYY"). */
@Component({
  selector: 'date-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChoiceButton],
  templateUrl: './choice-field.html',
  styleUrl: './field.scss',
})
export class DateField extends ValueControl<string> {
  private readonly pages = inject(PageOpener);

  readonly placeholder = input('YYYY-MM-DD');
  readonly unit = input<DateUnit>('day');
  /** The earliest and the latest day that can be chosen. A stored value beyond them is still shown. */
  readonly min = input<string>();
  readonly max = input<string>();
  /** Offers "清除", which gives null. */
  readonly isClearable = input(false);

  protected readonly text = computed(() => {
    // Some servers send times as numbers.
    const value = this.value() as string | number | null | undefined;
    return (typeof value === 'number' ? dayOf(value) : (value ?? '')).slice(0, lengths[this.unit()]);
  });

  protected async open(): Promise<void> {
    const { unit, min, max, isClearable } = this;
    const text = this.text();
    const day = await pickDate(this.pages, {
      value: dayOf(text && text + '2000-01-01'.slice(text.length)) || today(),
      unit: unit(),
      min: min(),
      max: max(),
      isClearable: isClearable(),
    });
    if (day !== undefined) this.change(day && day.slice(0, lengths[unit()]));
  }
}
