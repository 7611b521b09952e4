/*
 * Sends a counted document for approval, under a chosen department and with a remark. Once the
 * document is known to be there, the units are loaded, and form combines the document's own
 * department with what the user has changed. submit takes the department's id out of that form,
 * sends the request through Work and leaves with the result as the page's value. Without a
 * document the page goes back to the list at once.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { FormPanel } from '@app/components/form/form-panel';
import { PageHeader } from '@app/components/page/page-header';
import { DateFormatPipe } from '@app/components/text/pipes';
import { ValueRow } from '@app/components/text/value-row';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { PopedomCodes } from '@app/domain/account/popedom-codes';
import type { FormField } from '@app/domain/form/form-field';
import { buildSelectColumns } from '@app/domain/select/select-columns';
import { derive } from '@app/domain/server/answer';
import type { PartCheckStock } from '@app/domain/stock-taking/part-check-stock';
import type { Submission } from '@app/domain/stock-taking/submission';

interface SubmissionForm {
  /** The station's id and the department's, with a blank between them. */
  stationAndUnitId: string;
  remark: string | null;
}

/** Completes a counted document, and sends it to its approvers. */
@Component({
  selector: 'page-part-check-stock-submit',
  imports: [DateFormatPipe, FormPanel, IonButton, IonContent, PageHeader, ValueRow],
  templateUrl: './part-check-stock-submit.html',
  styleUrl: './part-check-stock-submit.scss',
  providers: [Work],
})
export class PartCheckStockSubmitPage implements OnInit {
  readonly leave = injectLeave<Submission>();
  private readonly unitOptions = inject(UnitOptions);
  private readonly stockTakings = inject(StockTakings);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);

  readonly partCheckStock = input<PartCheckStock>();
  protected readonly currentDate = new Date();

  /** The stations that the user may submit for, with their departments. */
  private readonly units = new Latest(() => this.unitOptions.options(PopedomCodes.PartCheck.Create));
  protected readonly fields: FormField<SubmissionForm>[] = [
    {
      kind: 'columns',
      key: 'stationAndUnitId',
      label: '部门',
      isRequired: true,
      columns: derive(this.units, buildSelectColumns),
    },
    { kind: 'area', key: 'remark', label: '备注', placeholder: '请输入备注' },
  ];

  /**
   * Holds changes only, not the whole form. Units that arrive late can so still fill in the
   * department without overwriting a choice or a remark.
   */
  protected readonly changed = signal<Partial<SubmissionForm>>({});
  /** Begins with the document's own department. */
  protected readonly form = computed((): SubmissionForm => {
    // Department 17 under station 3 gives '3 17'. Ids are compared as strings, so 17 and '17'
    // match. Entries without a value are passed over, or one could match a document that has no
    // department. Until the units are loaded no station is found, and the department stays open.
    const unitId = String(this.partCheckStock()?.departmentId ?? '');
    const station = this.units
      .value()
      ?.find(({ children }) => children?.some(({ value }) => value && String(value) === unitId));
    return { stationAndUnitId: station ? `${station.value} ${unitId}` : '', remark: '', ...this.changed() };
  });

  /**
   * A remark is the only change that the page asks about before it closes; another department
   * alone is dropped without a question.
   */
  protected readonly close = guardChanges(() => !!this.changed().remark);

  ngOnInit(): void {
    // Inputs aren't set yet while the constructor runs, so the check for a document has to wait
    // until here.
    if (this.partCheckStock()) void this.units.refresh();
    else void this.leave({ fallback: 'PartCheckStockListPage' });
  }

  protected async submit(): Promise<void> {
    const { stationAndUnitId, remark } = this.form();
    // '3 17' is split into '3' and '17', and only the second is sent. Without a chosen department
    // there is no second part, and the user is asked to choose one.
    const [, unitId] = stationAndUnitId.split(' ');
    if (!unitId) return this.toasts.refuse('点击选择部门', 1000);
    const { documentNo } = this.partCheckStock()!;
    const request = { documentNo, unitId, remark: remark ?? '' };
    const answer = await this.work.run(() => this.stockTakings.submit(request));
    // Without an answer the page stays open and the form keeps its changes, so the user can submit
    // again.
    if (!answer) return;
    this.toasts.show('提交成功');
    await this.leave({ value: answer.result });
  }
}
