/*
 * Puts together the parts of the current vehicle group: the form for its model, a section for each
 * kind of cost, and the loan. Input goes straight to the shared editor, and leaving a field
 * triggers the follow-up work for that field before the editor settles. Whether the form is
 * unfolded is kept in the editor as well, so other parts of the page can open it.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { FormPanel } from '@app/components/form/form-panel';
import { LightIcon } from '@app/components/page/light-icon';
import { ValueRow } from '@app/components/text/value-row';
import { ContractLayouts } from '@app/domain/contract/contract-layouts';
import type { VehicleGroup } from '@app/domain/contract/contract-row';
import { panelFields } from '@app/domain/contract/form-rows';
import type { FormField } from '@app/domain/form/form-field';
import { toNumber } from '@app/domain/number/amounts';
import { chevronDown, chevronForward } from 'ionicons/icons';
import { ChargeSection } from './charge-section';
import { ContractEditor } from './contract-editor';
import { ContractPickers } from './contract-pickers';
import { LoanSection } from './loan-section';

/** The current vehicle group: its model, its further costs and its loan. */
@Component({
  selector: 'vehicle-section',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChargeSection, FormPanel, LightIcon, LoanSection, ValueRow],
  template: `
    <!-- Drawn anew for each group, so that red marks of one group's fields don't stay for the next. -->
    @for (current of groups(); track current.group.group_id) {
      <button
        type="button"
        class="title"
        data-needs-numbers
        [attr.aria-expanded]="isExpanded()"
        (click)="editor.toggle(editor.isShow, 'vehicleGroupList')"
      >
        <light-icon [icon]="isExpanded() ? icons.open : icons.closed" />车型信息
      </button>
      @if (isExpanded()) {
        <form-panel
          [fields]="fields()"
          [record]="current.group"
          [isReadonly]="editor.type() === 'check'"
          (changed)="editor.changeGroupInfo($event)"
          (left)="finish($event)"
          (picked)="pickers.open($event.key)"
        />
        @if (configuration(); as configuration) {
          <value-row label="车型配置">{{ configuration }}</value-row>
        }
      }
      @for (kind of kinds; track kind) {
        <charge-section [kind]="kind" />
      }
      <loan-section />
    }
  `,
  styles: `
    .title {
      display: flex;
      gap: 8px;
      align-items: center;
      width: 100%;
      min-height: 44px;
      padding-inline: 16px;
      border-top: 1px solid var(--ion-border-color);
      background: none;
      color: var(--ion-text-color);
      font-size: 1rem;
    }
  `,
})
export class VehicleSection {
  protected readonly editor = inject(ContractEditor);
  protected readonly pickers = inject(ContractPickers);

  /** The current one, if there is any. */
  protected readonly groups = computed(() => {
    const group = this.editor.group();
    return group ? [group] : [];
  });
  protected readonly kinds = ['item', 'insurance', 'charge'] as const;
  /**
   * GroupStrip puts the same name into this set when a group is added, which unfolds the form.
   */
  protected readonly isExpanded = computed(() => this.editor.isShow().has('vehicleGroupList'));
  protected readonly icons = { open: chevronDown, closed: chevronForward };
  /**
   * Taken by position, so reordering the parts of contractInfo would put other fields into this
   * form.
   */
  private readonly defs = ContractLayouts.contractInfo[2].list;
  protected readonly fields = computed(() =>
    panelFields<VehicleGroup>(this.defs, {}, this.editor.baseData, this.editor.groupEditing()),
  );

  /** What the model is made of. While the contract is edited, another model may have been chosen, so it isn't shown. */
  protected readonly configuration = computed(() => {
    // Models are matched to groups by position, so both lists have to keep the same order. A group
    // without a model gives undefined, and the row isn't drawn.
    const model = this.editor.values().vehicleModelList[this.editor.vehicleGroupIndex()];
    return this.editor.type() === 'check' ? model?.detailConfig : undefined;
  });

  /**
   * Changes that follow from the field come first and settle() last, so that it works on the rows
   * as they then are. A new quantity fits the number of rows to it; a new commission is copied to
   * them.
   */
  protected finish({ key }: FormField<VehicleGroup>): void {
    if (key === 'vehicle_quantity') this.editor.fitRows();
    if (key === 'vehicle_profit') this.shareCommission();
    this.editor.settle();
  }

  /** Copies the commission to all rows. Without one, nobody may be named as its receiver. */
  private shareCommission(): void {
    const { group, details } = this.editor.group()!;
    const none = { customer_name_profit: '', customer_id_profit: '', customer_no_profit: '' };
    // An amount of 500 leaves the receiver alone and just passes on the 500. With 0, the three
    // receiver columns are emptied in the group and in each row.
    const share = toNumber(group.vehicle_profit) ? {} : none;
    // Group and rows are replaced in one call, so no reader sees the new commission in one and the
    // old receiver in the other.
    this.editor.changeGroup({
      group: { ...group, ...share },
      details: details.map((row) => ({ ...row, ...share, vehicle_profit: group.vehicle_profit })),
    });
  }
}
