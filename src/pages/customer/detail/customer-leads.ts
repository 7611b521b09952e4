/*
 * Lists the leads of a customer, narrowed by a state that the user chooses, and opens a lead on a
 * tap. The choice lives in the `chooseClue` model, from which `shown` derives the visible leads.
 * If the customer has no leads at all, neither the filter nor the text for an empty list appears.
 */
import { Component, computed, inject, input, model } from '@angular/core';
import { IntentionCarComponent } from '@app/components/customer/intention-car';
import { FormRow } from '@app/components/form/form-row';
import { SelectField } from '@app/components/form/select-field';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import type { CustomerAggregate, IntentionClue } from '@app/domain/customer/customer-aggregate';

/**
 * Serves only as the value of the '跟进中' choice. It is never compared with a `visit_result`, which
 * `shown` tests differently for this state.
 */
const open = '90';

/** What the customer wants or once wanted to buy. */
@Component({
  selector: 'customer-leads',
  imports: [EmptyListView, FormRow, IntentionCarComponent, SelectField],
  template: `
    @if (customerData().presell_visitors.length) {
      <form-row class="card" label="线索状态">
        <select-field [options]="states" [(value)]="chooseClue" />
      </form-row>
      @for (clue of shown(); track clue.visitor_no) {
        <button type="button" class="card" (click)="goClueDetail(clue)">
          <intention-car [clues]="clue" [baseData]="baseData()" />
        </button>
      } @empty {
        <empty-list-view text="暂无符合条件的数据" />
      }
    }
  `,
  styles: `
    button {
      width: calc(100% - 32px);
    }
  `,
})
export class CustomerLeads {
  private readonly pages = inject(PageOpener);

  readonly customerData = input.required<CustomerAggregate>();
  readonly baseData = input<CustomerBaseData>();
  /**
   * A model, so the parent can bind the choice both ways and keep it when this component is
   * destroyed.
   */
  readonly chooseClue = model('all');

  protected readonly states = [
    { label: '全部线索', value: 'all' },
    { label: '成交', value: '10' },
    { label: '战败', value: '20' },
    { label: '跟进中', value: open },
  ];
  protected readonly shown = computed(() => {
    const state = this.chooseClue();
    return this.customerData().presell_visitors.filter(({ visit_result }) => {
      if (state === 'all') return true;
      // A lead is open if its result is empty, zero or not a number: null, '' and '0' all pass,
      // whereas '10' becomes 10 and fails. The other states need exactly the same text, so '10'
      // finds only leads with '10'.
      return state === open ? !Number(visit_result) : visit_result === state;
    });
  });

  protected async goClueDetail(clue: IntentionClue): Promise<void> {
    const customerData = this.customerData();
    // Waits until the modal is closed. A truthy closing value is handed on unchanged as the
    // parameters of the contract page; otherwise the user stays on the list.
    const won = await this.pages.modal('CustomerIntentionClueDetailPage', {
      clue,
      type: 'check',
      customer: customerData.interested_customers[0],
      customerData,
    }).closed;
    if (won) await this.pages.push('ContractDetailPage', won);
  }
}
