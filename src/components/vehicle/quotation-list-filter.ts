import { Component, inject, input, linkedSignal, signal } from '@angular/core';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { ChoiceButton } from '../form/choice-button';
import { FormRow } from '../form/form-row';
import { ItemSelectorComponent } from '../form/item-selector';
import { FilterPopover } from '../page/filter-popover';
import { pickVehicleModels } from './pick';

interface QuotationFilter {
  status?: readonly string[];
  /** Codes of vehicle models; an empty text when none were chosen. */
  customer?: readonly string[] | '';
}

/** Narrows quotations down. Open it with `openFilter`. */
@Component({
  selector: 'quotation-list-filter',
  imports: [ChoiceButton, FilterPopover, FormRow, ItemSelectorComponent],
  template: `
    <filter-popover (cleared)="clear()" (applied)="close()">
      <section>
        <h2 class="section-title">状态</h2>
        <item-selector
          aria-label="状态"
          [multiPickerColumns]="statusColumn"
          [value]="conditions().status ?? []"
          (valueChange)="setStatus($event ?? [])"
        />
      </section>
      <form-row label="客户名称:">
        <choice-button [text]="customer().toString()" (opened)="selectCustomer()" />
      </form-row>
    </filter-popover>
  `,
  styleUrl: './filter-sections.scss',
})
export class QuotationListFilterComponent {
  private readonly pages = inject(PageOpener);
  readonly leave = injectLeave<QuotationFilter>();

  readonly value = input<QuotationFilter>({});
  protected readonly conditions = linkedSignal(() => this.value());
  protected readonly customer = signal<readonly string[] | ''>('');

  protected readonly statusColumn = buildSelectColumns(
    ['未订购', '已订购'].map((label) => ({ label, value: label })),
  );

  protected setStatus(status: readonly string[]): void {
    this.conditions.update((conditions) => ({ ...conditions, status }));
  }

  protected async selectCustomer(): Promise<void> {
    const codes = await pickVehicleModels(this.pages, this.customer() || []);
    if (codes) this.customer.set(codes);
  }

  protected clear(): void {
    this.customer.set('');
    this.setStatus([]);
  }

  protected close(): Promise<void> {
    return this.leave({ value: { ...this.conditions(), customer: this.customer() } });
  }
}
