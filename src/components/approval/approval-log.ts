/*
 * Loads the history of one document when the component starts and keeps the result in `logs`.
 * While loading, each entry is joined with the settings for showing its pictures and files, if it
 * has some. Names pass through a comparison with the signed-in user, so that his own entries read
 * 我.
 */
import { Component, inject, input, type OnInit } from '@angular/core';
import { Approvals } from '@app/core/approval/approvals';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import { userNumberOf } from '@app/domain/account/login-user';
import type { ApprovalHistoryEntry } from '@app/domain/approval/approval-history';
import type { ApprovalIndex } from '@app/domain/approval/approval-index';
import { approvalTypeCodeToMeaning, statusStyle } from '@app/domain/approval/approval-status';
import { AttachmentComponent } from '../files/attachment';
import { AttachmentConfig } from '../files/attachment-config';
import { AnswerView } from '../page/answer-view';
import { AutoAvatarComponent } from '../staff/auto-avatar';
import { DateFormatPipe, NewlineToBrPipe } from '../text/pipes';

/** Who submitted a document, and who has decided what or is still to decide. */
@Component({
  selector: 'approval-log',
  imports: [AnswerView, AttachmentComponent, AutoAvatarComponent, DateFormatPipe, NewlineToBrPipe],
  templateUrl: './approval-log.html',
  styleUrl: './approval-log.scss',
})
export class ApprovalLogComponent implements OnInit {
  private readonly approvals = inject(Approvals);
  private readonly session = inject(Session);

  /** Later values don't load another log. */
  readonly approvalIndex = input.required<ApprovalIndex>();

  /**
   * The attachment settings are built once per load and stay with their entry until the next
   * refresh, so rendering again doesn't create new ones.
   */
  protected readonly logs = new Latest(async () =>
    (await this.approvals.history(this.approvalIndex())).map((entry) => ({
      ...entry,
      config: getConfig(entry),
    })),
  );
  protected readonly getStatusMeaning = approvalTypeCodeToMeaning;
  protected readonly getStyleByStatus = statusStyle;

  ngOnInit(): void {
    // The loader reads a required input, which has no value yet in the constructor; hence the
    // first load starts here.
    void this.logs.refresh();
  }

  protected getApprovalName({ approverNo, approverName }: ApprovalHistoryEntry): string | undefined {
    const user = this.session.user();
    // Case is ignored, so "ab12" matches "AB12". Without a signed-in user, or for an entry without
    // an approver number, the result is false and the approver's name is shown.
    const isOwn = !!user && approverNo?.toUpperCase() === userNumberOf(user).toUpperCase();
    return isOwn ? '我' : approverName;
  }
}

function getConfig({ oadpId, pics, fileUrls }: ApprovalHistoryEntry): AttachmentConfig | undefined {
  // An entry with neither pictures nor files gets no settings at all. One with pictures alone gets
  // `includeImage` true and `includeAtt` false.
  if (!pics && !fileUrls) return undefined;
  return new AttachmentConfig({
    prefix: oadpId,
    imageUrls: pics,
    attUrls: fileUrls,
    includeImage: !!pics,
    includeAtt: !!fileUrls,
    displayImageTitle: false,
    displayAttTitle: false,
  });
}
