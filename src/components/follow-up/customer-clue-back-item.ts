/*
 * Accepts two shapes of follow-up, converts them to one, and derives the texts of the row from
 * that. It handles no tap itself: the click bubbles up to whoever uses the element.
 */
import { Component, computed, input } from '@angular/core';
import type { ClueBack } from '@app/domain/follow-up/lead-follow-up';
import { backerName, toScheduleEntry, type ScheduleEntry } from '@app/domain/follow-up/schedule-entry';
import { dayOf } from '@app/domain/time/days';
import { levelText } from '@app/domain/customer/intent-level';
import { LevelMark } from '../customer/level-mark';

/** One planned or finished follow-up in a list. The whole row can be tapped. */
@Component({
  selector: 'customer-clue-back-item',
  imports: [LevelMark],
  template: `
    <button type="button">
      <span class="status" [class.done]="isDone()">{{ isDone() ? '已跟进' : '待跟进' }}</span>
      <span class="name">{{ entry().object_name }}</span>
      <level-mark [level]="entry().back_intent_level">{{ level() }}</level-mark>
      <span class="plan"
        ><b>跟进</b> <time>{{ day() }}</time> {{ backer() }}</span
      >
      <span class="chance">{{ entry().back_visitor_level }}</span>
    </button>
  `,
  styleUrl: './customer-clue-back-item.scss',
})
export class CustomerClueBackItemComponent {
  readonly clueBack = input.required<ScheduleEntry | ClueBack>();
  /**
   * The values below and the template read this converted entry, not the input, so they needn't
   * know which shape came in.
   */
  protected readonly entry = computed(() => toScheduleEntry(this.clueBack()));

  /**
   * The planned day, which is shown even when the follow-up is finished.
   */
  protected readonly day = computed(() => dayOf(this.entry().plan_back_time));
  /**
   * The presence of a real time is the only sign of being finished. Null, undefined or an empty
   * text means it is still planned.
   */
  protected readonly isDone = computed(() => !!this.entry().real_back_time);
  protected readonly level = computed(() => levelText(this.entry().back_intent_level));
  protected readonly backer = computed(() => backerName(this.entry()));
}
