import { Component, computed, input } from '@angular/core';
import { approvalTypeCodeToMeaning, statusStyle } from '@app/domain/approval/approval-status';
import { AutoAvatarComponent } from '../staff/auto-avatar';

/** Who submitted a document, and its status. Further lines can be given as content. */
@Component({
  selector: 'approval-header',
  imports: [AutoAvatarComponent],
  template: `
    <auto-avatar [name]="name()" />
    <div>
      <h2>{{ name() }}</h2>
      <ng-content />
    </div>
    @if (style(); as style) {
      <span class="stamp" [class]="style">{{ text() }}</span>
    }
  `,
  styleUrl: './approval-header.scss',
})
export class ApprovalHeader {
  readonly name = input<string>();
  /** Shown as a stamp, if given. */
  readonly status = input<string | number>();

  protected readonly style = computed(() => statusStyle(this.status()));
  protected readonly text = computed(() => approvalTypeCodeToMeaning(this.status()));
}
