/*
 * Offers a status and a choice of vehicle models as conditions for quotations. The models are held
 * under `customer` and chosen on a separate page that `pick` opens, whose result goes back through
 * `change`.
 */
import { Component, inject } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { FormField } from '@app/domain/form/form-field';
import { toOptions } from '@app/domain/select/options';
import { FilterPopover } from '../page/filter-popover';
import { ListFilter } from '../page/list-filter';
import { pickVehicleModels } from './pick';

/**
 * Both conditions may be absent.
 */
interface QuotationFilter {
  status?: readonly string[];
  /** Codes of vehicle models; an empty text when none were chosen. */
  customer?: readonly string[] | '';
}

/** Filters quotations. Open it with `openFilter`. */
@Component({
  selector: 'quotation-list-filter',
  imports: [FilterPopover],
  template: '<filter-popover [filter]="this" />',
})
export class QuotationListFilterComponent extends ListFilter<QuotationFilter> {
  private readonly pages = inject(PageOpener);

  fields(): FormField<QuotationFilter>[] {
    return [
      { kind: 'chips', key: 'status', label: '状态', options: toOptions(['未订购', '已订购']) },
      { kind: 'picker', key: 'customer', label: '客户名称:' },
    ];
  }

  override async pick(): Promise<void> {
    // `||` rather than `??`, because the cleared value is an empty text and the picker takes an
    // array.
    const customer = await pickVehicleModels(this.pages, this.conditions().customer || []);
    // Leaving the picker without a result keeps the earlier models, whereas an empty array
    // replaces them.
    if (customer) this.change({ customer });
  }

  override cleared(): QuotationFilter {
    return { status: [], customer: '' };
  }
}
