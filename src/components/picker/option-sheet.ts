/*
 * Shows options as radio rows, where a tap on a row closes the sheet with that option at once.
 * "完成" gives the option that matches the `value` input, so it confirms the present choice. The
 * options may still be loading when the sheet opens; if there turn out to be too many, it closes
 * with null.
 */
import { Component, computed, effect, input, type OnInit } from '@angular/core';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { Answer } from '@app/domain/server/answer';
import { fitsSheet, isSameValue, type Option } from '@app/domain/select/options';
import { AnswerView } from '../page/answer-view';
import { PickRow } from './pick-row';
import { PickerSheet } from './picker-sheet';

/**
 * Chooses one of a few options, which may have long names. Gives null if there are too many. Open it with `pickOption`.
 */
@Component({
  selector: 'option-sheet',
  imports: [AnswerView, PickRow, PickerSheet],
  template: `
    <picker-sheet (done)="leave({ value: chosen() })">
      <div role="radiogroup">
        @for (option of offered(); track $index) {
          <button
            pick-row
            role="radio"
            [attr.aria-checked]="option === chosen()"
            (click)="leave({ value: option })"
          >
            {{ option.label }}
          </button>
        }
      </div>
      <answer-view [state]="options()" [isPart]="true" emptyText="暂无选项" />
    </picker-sheet>
  `,
  styles: `
    div {
      overflow-y: auto;
    }

    [aria-checked='true'] {
      color: var(--ion-color-primary);
      font-weight: 600;
    }

    [aria-checked='true']::after {
      content: '✓';
      content: '✓' / '';
    }
  `,
})
export class OptionSheet implements OnInit {
  readonly leave = injectLeave<Option | null>();
  readonly options = input.required<Answer<readonly Option[]>>();
  readonly value = input<Option['value']>();

  private readonly fits = computed(() => fitsSheet(this.options().value() ?? []));
  /**
   * Empty while the options load and also if there are too many, so the rows don't appear just
   * before the sheet closes.
   */
  protected readonly offered = computed(() => (this.fits() && this.options().value()) || []);
  /**
   * Undefined if no option matches. "完成" then closes without a choice, and `pickOption` returns
   * undefined instead of opening the long list.
   */
  protected readonly chosen = computed(() =>
    this.offered().find((option) => isSameValue(option.value, this.value())),
  );

  constructor() {
    // Null is kept for this case: it tells `pickOption` to go on with the list that can be
    // searched.
    effect(() => {
      if (!this.fits()) void this.leave({ value: null });
    });
  }

  ngOnInit(): void {
    this.options().retry();
  }
}
