/*
 * A button shows the current line and opens a picker with the fixed options. The choice is written
 * to a two-way model, so the parent learns of it through its binding.
 */
import { Component, inject, model } from '@angular/core';
import { caretDown } from 'ionicons/icons';
import { PageOpener } from '@app/core/navigation/page-opener';
import { businessLines } from '@app/domain/finance/receivables';
import { toOptions } from '@app/domain/select/options';
import { known } from '@app/domain/server/answer';
import { LightIcon } from '../page/light-icon';
import { pickOption } from '../picker/pick';

/**
 * Built once when the module loads and shared by all instances.
 */
const options = known(toOptions(businessLines));

/** Chooses the business line whose trend is shown. */
@Component({
  selector: 'business-line',
  imports: [LightIcon],
  template: `<button type="button" (click)="choose()">{{ line() }}<light-icon [icon]="arrow" /></button>`,
  styles: `
    button {
      display: flex;
      gap: 6px;
      align-items: center;
      min-height: 44px;
      padding: 0 16px;
      background: none;
      color: var(--ion-color-primary);
      font-size: 0.9375rem;
    }

    light-icon {
      font-size: 0.625rem;
    }
  `,
})
export class BusinessLine {
  private readonly pages = inject(PageOpener);
  protected readonly arrow = caretDown;

  /**
   * Holds the label of the option, which is also the text on the button.
   */
  readonly line = model.required<string>();

  protected async choose(): Promise<void> {
    const option = await pickOption(this.pages, options, this.line());
    // Without a chosen option the old line stays and the parent hears nothing.
    if (option) this.line.set(option.label);
  }
}
