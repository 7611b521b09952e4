import { Component, computed, input } from '@angular/core';
import { locationOutline, personOutline } from 'ionicons/icons';
import type { CustomerListRow } from '@app/domain/customer/customer-list-row';
import { levelText } from '@app/domain/customer/intent-level';
import { LightIcon } from '../page/light-icon';
import { LevelMark } from './level-mark';

/** One more field that a list shows of each customer, as a rule the one that it is sorted by. */
export interface ExtendField {
  key: keyof CustomerListRow;
  title: string;
  render: (value: string) => string;
}

/** A customer in two or three lines, for lists. The list decides what a tap does. */
@Component({
  selector: 'customer-item',
  imports: [LevelMark, LightIcon],
  template: `
    <button type="button">
      <span class="name">{{ customer().object_name }}</span>
      <level-mark [level]="customer().intent_level">{{ level() }}</level-mark>
      <span class="place"><light-icon [icon]="placeIcon" />{{ getDisplayAddress() }}</span>
      @if (customer().user_name; as user) {
        <span class="person"><light-icon [icon]="personIcon" />{{ user }}</span>
      }
      @if (extendField()) {
        <span class="extra">{{ getExtendDisplay() }}</span>
      }
    </button>
  `,
  styleUrl: './customer-item.scss',
})
export class CustomerItemComponent {
  protected readonly placeIcon = locationOutline;
  protected readonly personIcon = personOutline;

  readonly customer = input.required<CustomerListRow>();
  readonly extendField = input<ExtendField>();

  protected readonly level = computed(() => levelText(this.customer().intent_level) || '无意向级别');

  protected readonly getDisplayAddress = computed(() => {
    const { city, area, address } = this.customer();
    return [city, area, address].filter((part) => part).join(',') || '暂未填写地址';
  });

  protected readonly getExtendDisplay = computed(() => {
    const field = this.extendField();
    return field && `${field.title} ${field.render(this.customer()[field.key] ?? '')}`;
  });
}
