import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { dateRange, type DatePreset } from '@app/domain/time/date-range';
import { DateField } from './date-field';
import { FormRow } from './form-row';
import { TextField } from './text-field';

type Bound = string | null | undefined;
export type Bounds = readonly [first: Bound, last: Bound];

/** A first and a last day or number, each for itself; days also both by a tap. */
@Component({
  selector: 'range-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [DateField, TextField],
  template: `
    @let names = placeholders();
    <div class="bounds">
      @if (of() === 'day') {
        <date-field
          [placeholder]="names?.[0] ?? '起始日期'"
          [value]="first()"
          (valueChange)="changed.emit([$event, last()])"
        />
        <date-field
          [placeholder]="names?.[1] ?? '截止日期'"
          [value]="last()"
          (valueChange)="changed.emit([first(), $event])"
        />
      } @else {
        <text-field
          kind="number"
          [label]="row.label() + ' 下限'"
          [maxLength]="maxLength()"
          [placeholder]="names?.[0] ?? ''"
          [value]="first()"
          (valueChange)="changed.emit([$event, last()])"
        />
        –
        <text-field
          kind="number"
          [label]="row.label() + ' 上限'"
          [maxLength]="maxLength()"
          [placeholder]="names?.[1] ?? ''"
          [value]="last()"
          (valueChange)="changed.emit([first(), $event])"
        />
      }
    </div>
    @if (of() === 'day') {
      <div class="presets">
        @for (preset of presets; track preset) {
          <button type="button" class="preset" (click)="changed.emit(rangeOf(preset))">{{ preset }}</button>
        }
      </div>
    }
  `,
  styleUrl: './range-field.scss',
  host: { role: 'group', '[attr.aria-labelledby]': 'row.labelId' },
})
export class RangeField {
  protected readonly row = inject(FormRow);

  readonly of = input.required<'day' | 'number'>();
  readonly first = input<Bound>();
  readonly last = input<Bound>();
  readonly placeholders = input<readonly [string, string]>();
  readonly maxLength = input<number>();
  readonly changed = output<Bounds>();

  protected readonly presets: DatePreset[] = ['今天', '本周', '本月'];
  protected readonly rangeOf = (preset: DatePreset) => dateRange(preset);
}
