import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { IonDatetime } from '@ionic/angular/ion-datetime';
import { injectLeave } from '@app/core/navigation/page-opener';
import { dayOf } from '@app/domain/time/days';
import { PickerSheet } from './picker-sheet';

/** How exactly a date is chosen. */
export type DateUnit = 'day' | 'month' | 'year';

const presentations = { day: 'date', month: 'month-year', year: 'year' } as const;

/** Wheels for a day, a month or a year. Gives a day as "YYYY-MM-DD", or null for "清除". Open it with `pickDate`. */
@Component({
  selector: 'date-sheet',
  imports: [IonDatetime, PickerSheet],
  template: `
    <picker-sheet
      [isClearable]="isClearable()"
      (cleared)="leave({ value: null })"
      (done)="leave({ value: day() })"
    >
      <ion-datetime
        [presentation]="presentation()"
        size="cover"
        locale="zh-SG"
        [min]="min()"
        [max]="max()"
        [preferWheel]="true"
        [value]="start()"
        (ionChange)="day.set(asDay($event.detail.value))"
      />
    </picker-sheet>
  `,
  styles: `
    ion-datetime {
      min-height: 216px;
      --background: #fff;
      --wheel-fade-background-rgb: 255, 255, 255;
    }
  `,
})
export class DateSheet {
  readonly leave = injectLeave<string | null>();
  readonly value = input.required<string>();
  readonly unit = input<DateUnit>('day');
  readonly min = input('1950-01-01');
  readonly max = input('2099-12-31');
  readonly isClearable = input(false);

  protected readonly presentation = computed(() => presentations[this.unit()]);
  /** The wheels can't show a day outside of their range. */
  protected readonly start = computed(() => {
    const [value, min, max] = [this.value(), this.min(), this.max()];
    return value < min ? min : value > max ? max : value;
  });
  protected readonly day = linkedSignal(() => this.start());

  private readonly wheels = viewChild.required<IonDatetime, ElementRef<HTMLElement>>(IonDatetime, {
    read: ElementRef,
  });

  constructor() {
    afterNextRender(() => {
      const wheels = this.wheels().nativeElement.shadowRoot!;
      nameWheels(wheels);
      // Ionic may not have drawn them yet.
      new MutationObserver(() => nameWheels(wheels)).observe(wheels, { childList: true, subtree: true });
    });
  }

  protected asDay(value: string | string[] | null | undefined): string {
    return dayOf(String(value ?? '')) || this.start();
  }
}

/** Names the wheels for screen readers, since Ionic's own names are English. */
function nameWheels(wheels: ShadowRoot): void {
  for (const [unit, name] of Object.entries({ year: '年', month: '月', day: '日' }))
    wheels.querySelector(`.${unit}-column`)?.setAttribute('aria-label', name);
}
