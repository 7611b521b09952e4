/*
 * Shows the delivery rows of the editor's current group and writes what is entered in them back to
 * the editor, so the table keeps no copy of its own. Dates, choices, VINs, order numbers and
 * remarks all pass through one method that hands the editor a row id and the changed columns. A
 * VIN typed over an assigned one is stored first and then put to the server, whose refusal can
 * bring the former vehicle back.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  ElementRef,
  inject,
} from '@angular/core';
import { ChoiceButton } from '@app/components/form/choice-button';
import { DateField } from '@app/components/form/date-field';
import { SelectField } from '@app/components/form/select-field';
import { PageOpener } from '@app/core/navigation/page-opener';
import { withVin } from '@app/domain/contract/chosen-vehicles';
import { isLive, type DeliveryRow } from '@app/domain/contract/contract-row';
import { isOpen } from '@app/domain/contract/editability';
import { changesBetween } from '@app/domain/form/changes';
import { labelOf } from '@app/domain/select/options';
import { derive } from '@app/domain/server/answer';
import { dayOf } from '@app/domain/time/days';
import { AlertTextareaComponent } from './alert-textarea';
import { ContractEditor } from './contract-editor';
import { VehicleChoice } from './vehicle-choice';

/** The vehicles to deliver of the current group, with a row for each. */
@Component({
  selector: 'delivery-table',
  changeDetection: ChangeDetectionStrategy.OnPush,
  imports: [ChoiceButton, DateField, SelectField],
  templateUrl: './delivery-table.html',
  styleUrl: './delivery-table.scss',
})
export class DeliveryTable {
  protected readonly editor = inject(ContractEditor);
  private readonly pages = inject(PageOpener);
  protected readonly vehicles = inject(VehicleChoice);

  protected readonly isEdited = computed(() => this.editor.type() !== 'check');
  protected readonly isOpen = computed(() => isOpen(this.editor.groupEditing()));
  protected readonly rows = computed(() => (this.editor.group()?.details ?? []).filter(isLive));
  protected readonly hasModel = computed(() => !!this.editor.group()?.group.vehicle_vno);

  protected readonly dates = [
    { title: '计划交付', column: 'plan_deliver_time' },
    { title: '实际交付', column: 'real_deliver_time' },
  ] as const;
  /**
   * The initializers call optionsOf, which reads the editor, so this field has to stay below the
   * one that injects it.
   */
  protected readonly choices = [
    { title: '交付地点', column: 'deliver_address' as const, options: this.optionsOf('DELIVER_ADDRESS') },
    {
      title: '延期交付原因',
      column: 'delay_deliver_reason' as const,
      options: this.optionsOf('DELAY_DELIVER_REASON', { label: '不选', value: '' }),
    },
  ];
  protected readonly dayOf = dayOf;
  protected readonly labelOf = labelOf;

  constructor() {
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Waits for rendering, because the element with the class "refused" must be in the DOM before
    // it can be scrolled to.
    afterRenderEffect(() => {
      if (this.editor.refusedVehicle())
        element.querySelector('.refused')?.scrollIntoView({ block: 'center', behavior: 'smooth' });
    });
  }

  /**
   * The entries of "first" go ahead of the server's codes; a list that the base data lacks gives
   * just those.
   */
  private optionsOf(list: string, ...first: { label: string; value: string }[]) {
    return derive(this.editor.baseData, ({ codes }) => [
      ...first,
      ...(codes[list] ?? []).map(({ code, meaning }) => ({ label: meaning, value: code })),
    ]);
  }

  /**
   * Rows are addressed by id, since rows() is filtered and a position in it may differ from that
   * in the group's details.
   */
  protected change({ contract_detail_id }: DeliveryRow, change: DeliveryRow): void {
    this.editor.changeRow(contract_detail_id, change);
  }

  protected setDay(row: DeliveryRow, column: keyof DeliveryRow, day: string | null | undefined): void {
    const before = String(row.plan_deliver_time ?? '').slice(0, 10);
    // Only a planned day replaced by a different one counts as moved: filling an empty date or
    // clearing one doesn't. Rows not yet stored (CREATE) don't get the isModify mark either.
    const isMoved = column === 'plan_deliver_time' && !!day && !!before && before !== day;
    this.change(row, { [column]: day, ...(isMoved && row.opCode !== 'CREATE' && { isModify: true }) });
  }

  /** Typing another VIN takes the assigned vehicle off the contract, which the server has to allow. */
  protected setVin(row: DeliveryRow, event: Event): void {
    const vehicle_vin = (event.target as HTMLInputElement).value.replace(/\s/g, '');
    if (vehicle_vin === row.vehicle_vin) return;
    this.change(row, changesBetween(row, withVin(row, vehicle_vin)));
    // Passes the row as it was before typing. A row that had no VIN has nothing to exchange, so
    // the server isn't asked.
    if (row.vehicle_vin) void this.vehicles.mayChange(row);
  }

  protected setOrder(row: DeliveryRow, event: Event): void {
    this.change(row, { order_no: (event.target as HTMLInputElement).value.replace(/\s/g, '') });
  }

  /**
   * The reason is stored before the remark is asked for, so it stays even if the dialog is closed
   * without a text.
   */
  protected async choose(row: DeliveryRow, column: keyof DeliveryRow, code: unknown): Promise<void> {
    this.change(row, { [column]: code });
    if (column === 'delay_deliver_reason' && this.needsRemark(code)) await this.remark(row);
  }

  protected needsRemark(reason: unknown): boolean {
    return String(reason ?? '').includes('其他');
  }

  protected async remark(row: DeliveryRow): Promise<void> {
    const remark = await this.pages.modal(AlertTextareaComponent).closed;
    if (remark) this.change(row, { vehicle_comment: remark });
  }
}
