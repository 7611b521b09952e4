/*
 * Draws one button per tab and emits the tapped tab's flag. It keeps no selection itself: the
 * highlight moves only when the parent passes the new value back.
 */
import { Component, input, output } from '@angular/core';

/** Switches between the list of accounts and the summary of all accounts. */
@Component({
  selector: 'funds-tabs',
  template: `
    @for (tab of tabs; track tab.title) {
      @let isCurrent = tab.isSummary === isSummary();
      <button
        type="button"
        role="tab"
        [attr.aria-selected]="isCurrent"
        (click)="isSummaryChange.emit(tab.isSummary)"
      >
        <img [src]="tab.picture + isCurrent + '.png'" alt="" width="18" height="18" />{{ tab.title }}
      </button>
    }
  `,
  styleUrls: ['../page/tab-bar.scss', './funds-tabs.scss'],
  host: { role: 'tablist' },
})
export class FundsTabs {
  readonly isSummary = input(false);
  readonly isSummaryChange = output<boolean>();

  /**
   * The template completes each picture with the tab's state: the list tab loads
   * "account-list-true.png" while selected and "account-list-false.png" otherwise.
   */
  protected readonly tabs = [
    { title: '列表', isSummary: false, picture: 'assets/imgs/apps/account-list-' },
    { title: '汇总', isSummary: true, picture: 'assets/imgs/apps/account-all-' },
  ];
}
