/*
 * Edits two bounds, each a model of its own that the owner can bind separately. The kind of range
 * decides whether two date fields or two number fields are drawn, and both kinds write straight
 * into the same two models. The preset buttons exist only for days and set the models themselves,
 * which the date fields then show.
 */
import { ChangeDetectionStrategy, Component, inject, input, model } from '@angular/core';
import { dateRange, type DatePreset } from '@app/domain/time/date-range';
import { DateField } from './date-field';
import { FormRow } from './form-row';
import { TextField } from './text-field';

/** A first and a last day, or a lowest and a highest number. For days, buttons such as "本周" fill both. */
@Component({
  selector: 'range-field',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [DateField, TextField],
  template: `
    @let names = placeholders();
    <div class="bounds">
      @if (of() === 'day') {
        <date-field [placeholder]="names?.[0] ?? '起始日期'" [(value)]="first" />
        <date-field [placeholder]="names?.[1] ?? '截止日期'" [(value)]="last" />
      } @else {
        <text-field
          kind="number"
          [label]="row.label() + ' 下限'"
          [maxLength]="maxLength()"
          [placeholder]="names?.[0] ?? ''"
          [(value)]="first"
        />
        –
        <text-field
          kind="number"
          [label]="row.label() + ' 上限'"
          [maxLength]="maxLength()"
          [placeholder]="names?.[1] ?? ''"
          [(value)]="last"
        />
      }
    </div>
    @if (of() === 'day') {
      <div class="presets">
        @for (preset of presets; track preset) {
          <button type="button" class="preset" (click)="choose(preset)">{{ preset }}</button>
        }
      </div>
    }
  `,
  styleUrl: './range-field.scss',
  host: { role: 'group', '[attr.aria-labelledby]': 'row.labelId' },
})
export class RangeField {
  /**
   * Required, unlike in the single controls: without a surrounding form row, creating this field
   * throws. The row's label names the group, and the number fields add "下限" or "上限" to it so that
   * screen readers can tell them apart.
   */
  protected readonly row = inject(FormRow);

  readonly of = input.required<'day' | 'number'>();
  readonly first = model<string | null>();
  readonly last = model<string | null>();
  readonly placeholders = input<readonly [string, string]>();
  /**
   * Limits the number fields only; the date fields don't get it.
   */
  readonly maxLength = input<number>();

  protected readonly presets: DatePreset[] = ['今天', '本周', '本月'];

  /**
   * Overwrites both bounds, even if only one of them was filled before.
   */
  protected choose(preset: DatePreset): void {
    const [first, last] = dateRange(preset);
    this.first.set(first);
    this.last.set(last);
  }
}
