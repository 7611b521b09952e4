import { Component, computed, input } from '@angular/core';
import { NewlineToBrPipe } from '@app/components/text/pipes';
import { ValueRow } from '@app/components/text/value-row';
import {
  rowsOf,
  type ApprovalDetailLine,
  type ApprovalFieldConfig,
  type DocumentRecord,
} from '@app/domain/approval/field-config';
import { readDetail, readLine } from '@app/domain/approval/finance-document';

/** A finance document: its summary, and what each of its detail rows is about. */
@Component({
  selector: 'approval-data-segment',
  imports: [NewlineToBrPipe, ValueRow],
  templateUrl: './approval-data-segment.html',
  styleUrl: './approval-data-segment.scss',
})
export class ApprovalDataSegmentComponent {
  readonly approval = input.required<DocumentRecord>();
  readonly fields = input.required<readonly ApprovalFieldConfig[]>();
  readonly lines = input.required<readonly ApprovalDetailLine[]>();

  protected readonly rows = computed(() => rowsOf(this.approval(), 'chargeDetail'));
  protected readonly readDetail = readDetail;
  protected readonly readLine = readLine;
}
