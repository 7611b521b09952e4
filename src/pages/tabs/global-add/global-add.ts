/*
 * Offers the creation menu with a running date above it. The tiles are filtered by permission
 * once, when the component is created. Choosing one closes the menu first, then opens the page at
 * the root, for some pages only after a customer has been found. A timer keeps the date current
 * until the component is destroyed.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { forCustomer } from '@app/components/customer/for-customer';
import { TileMenu, type Tile } from '@app/components/page/tile-menu';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import type { PageName } from '@app/core/navigation/page-registry';
import { Popedoms } from '@app/core/session/popedoms';
import { useDarkStatusBar } from '@app/core/ui/dark-status-bar';
import { PopedomCodes } from '@app/domain/account/popedom-codes';

const { Contract } = PopedomCodes;

/**
 * A tile with its destination. One without `popedom` names no permission for the filter to check.
 */
interface Creation extends Tile {
  page: PageName;
  popedom?: string;
}

/** The quick-create menu: today's date, and a button for each thing that the user may create. */
@Component({
  selector: 'global-add',
  imports: [TileMenu],
  templateUrl: './global-add.html',
  styleUrl: './global-add.scss',
})
export class GlobalAddComponent {
  private readonly pages = inject(PageOpener);

  private readonly popedoms = inject(Popedoms);

  protected readonly creations = this.popedoms.popedomFilter<'popedom', Creation>([
    { title: '新建客户', icon: 'add-002', page: 'CustomerEditPage' },
    { title: '新建线索', icon: 'add-001', page: 'CustomerIntentionClueDetailPage' },
    { title: '新建跟进', icon: 'add-003', page: 'CustomerDynamicFollowEditPage' },
    {
      title: '新建合同',
      icon: 'add-006',
      page: 'ContractDetailPage',
      popedom: Contract.ContractList,
    },
  ]);

  /**
   * The three texts below derive from this one clock. They stay equal through the day, so the
   * ticks between don't redraw them.
   */
  private readonly now = signal(new Date());
  protected readonly dateDay = computed(() => String(this.now().getDate()).padStart(2, '0'));
  protected readonly dateWeek = computed(() => this.now().toLocaleDateString('zh-CN', { weekday: 'long' }));
  /**
   * Months count from 0, so March is 2 and shows as 03.
   */
  protected readonly dateMonth = computed(
    () => `${String(this.now().getMonth() + 1).padStart(2, '0')}/${this.now().getFullYear()}`,
  );

  constructor() {
    useDarkStatusBar();
    // Keeps the date right if the menu stays open past midnight. Uncleared, the timer would go on
    // running and hold on to the destroyed component.
    const timer = setInterval(() => this.now.set(new Date()), 1000);
    inject(DestroyRef).onDestroy(() => clearInterval(timer));
  }

  protected readonly close = injectLeave();

  /** Leads and follow-ups belong to a customer, whom the user chooses, or creates, first. */
  protected async goPage(page: PageName): Promise<void> {
    // Closing comes first, so the menu is gone even when the permission check below ends the
    // attempt.
    await this.close();
    // The tile shows with the permission for the contract list, but creating a contract takes a
    // different one, checked on the tap.
    if (page === 'ContractDetailPage' && !this.popedoms.permit(Contract.NewDocuments, '新建合同')) return;
    const needsCustomer = page !== 'CustomerEditPage' && page !== 'ContractDetailPage';
    if (!needsCustomer) return this.pages.pushOnRoot(page);

    await forCustomer(this.pages, (customer) => this.pages.pushOnRoot(page, { customer, type: 'add' }));
  }
}
