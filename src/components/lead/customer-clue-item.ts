import { Component, computed, input } from '@angular/core';
import { leadRow, leadValue, type AnyLead } from '@app/domain/lead/lead-row';
import { LevelMark } from '../customer/level-mark';

/** One more field that a list shows of each lead. */
export interface LeadExtendField {
  key?: string;
  title?: string;
  render?: (value: unknown, key: string | undefined, lead: AnyLead) => string;
}

/** A lead in two or three lines, for lists. The list decides what a tap does. */
@Component({
  selector: 'customer-clue-item',
  imports: [LevelMark],
  template: `
    @let row = facts();
    <button type="button">
      <span class="name">{{ row.name }}</span>
      <level-mark [level]="row.intentLevel" [goodLevels]="goodLevels">{{ row.level }}</level-mark>
      <span class="line">
        <span
          ><b>{{ row.result }}</b> {{ row.seller }}</span
        >
        <span>{{ row.vehicle }}</span>
      </span>
      @if (extendField()) {
        <span class="extra">{{ getExtendDisplay() }}</span>
      }
    </button>
  `,
  styleUrl: './customer-clue-item.scss',
})
export class CustomerClueItemComponent {
  readonly clue = input.required<AnyLead>();
  /** The additional field, or only its key. */
  readonly extendField = input<LeadExtendField | string>();

  protected readonly goodLevels = ['A', 'B', 'C'];
  protected readonly facts = computed(() => leadRow(this.clue()));

  protected readonly getExtendDisplay = computed(() => {
    const field = this.extendField();
    const { key, title, render }: LeadExtendField =
      typeof field === 'string' ? { key: field } : (field ?? {});
    const value = key && leadValue(this.clue(), key);
    const text = render ? render(value, key, this.clue()) : String(value ?? '');
    return title ? `${title} ${text}` : text;
  });
}
