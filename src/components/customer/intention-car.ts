/*
 * Shows the main facts of one lead, and turns the codes for its result and its way of buying into
 * readable text. It has no state besides its inputs, so a new lead or newly loaded base data
 * updates the text by itself.
 */
import { Component, computed, input } from '@angular/core';
import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import type { IntentionClue } from '@app/domain/customer/customer-aggregate';
import { leadResultText } from '@app/domain/lead/lead-result';
import { codeOptions, isSameValue } from '@app/domain/select/options';
import { dayOf } from '@app/domain/time/days';

/** A lead in short. The page that shows it decides what a tap does. */
@Component({
  selector: 'intention-car',
  template: `
    <span class="day">线索日期 ： {{ dayOf(clues().visit_time) }}</span>
    <span class="vehicle">{{ clues().vehicle_vno || clues().short_name_vno }}</span>
    <span class="facts">
      <span>{{ clues().purpose_quantity || 0 }}台</span>
      <span>{{ clues().vehicle_color }}</span>
      <span>{{ buyType() }}</span>
      <span>{{ clues().intent_level }}</span>
    </span>
    <b [class]="colours[clues().visit_result ?? '']">{{ result() }}</b>
  `,
  styleUrl: './intention-car.scss',
})
export class IntentionCarComponent {
  readonly clues = input.required<IntentionClue>();
  readonly baseData = input<CustomerBaseData>();

  /**
   * Keyed by the result code. Property keys are strings, so 10 and '10' both find 'good'. A code
   * without an entry, or no result, gives no class.
   */
  protected readonly colours: Readonly<Record<string, string>> = { 10: 'good', 20: 'bad', 50: 'over' };
  protected readonly dayOf = dayOf;
  protected readonly result = computed(() => leadResultText(this.clues().visit_result));
  protected readonly buyType = computed(() => {
    const types = codeOptions(this.baseData()?.buyType);
    // A code that isn't among the options gives undefined, which the template shows as empty text.
    return types.find(({ value }) => isSameValue(value, this.clues().buy_type))?.label;
  });
}
