import { Component, computed, input, output } from '@angular/core';
import { locationOutline } from 'ionicons/icons';
import { CustomerMarks } from '@app/components/customer/customer-marks';
import { CustomerTags } from '@app/components/customer/customer-tags';
import { ListAttachmentComponent } from '@app/components/files/list-attachment';
import { LightIcon } from '@app/components/page/light-icon';
import { DateFormatPipe } from '@app/components/text/pipes';
import { fileUrlsToList } from '@app/core/server/server-files';
import { levelText } from '@app/domain/customer/intent-level';
import { prospectsOf, type CheckRow } from '@app/domain/customer/visit-summary';

/** A new customer or a follow-up, with what a supervisor wants to know of it. */
@Component({
  selector: 'check-item',
  imports: [CustomerMarks, CustomerTags, DateFormatPipe, LightIcon, ListAttachmentComponent],
  templateUrl: './check-item.html',
  styleUrl: './check-item.scss',
})
export class CheckItem {
  readonly row = input.required<CheckRow>();
  readonly isFollowUp = input.required<boolean>();
  /** Whether the row has been checked. Its photos and its place are left out then. */
  readonly isChecked = input(false);
  readonly opened = output();

  protected readonly levelText = levelText;
  protected readonly pinIcon = locationOutline;
  protected readonly prospects = computed(() => prospectsOf(this.row()));
  protected readonly images = computed(() => fileUrlsToList(this.row().img_urls, this.row()));
}
