/*
 * Wraps the list of parts in a page with a close button. A tapped part reaches `pick`, which
 * either shows a message and keeps the page open or leaves with the part as the result. The close
 * button leaves without a value.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Toasts } from '@app/core/ui/toasts';
import type { PartStockRow } from '@app/domain/stock/part-stock';
import { PageHeader } from '../page/page-header';
import { PartList } from './part-list';

/** Chooses a part in stock as a present for a vehicle group of a contract. */
@Component({
  selector: 'present-list',
  imports: [IonButton, PageHeader, PartList],
  template: `
    <page-header title="配件库存">
      <ion-button slot="start" (click)="leave()">关闭</ion-button>
    </page-header>
    <part-list (chosen)="pick($event)" />
  `,
  styles: ':host { display: contents; }',
})
export class PresentListComponent {
  private readonly toasts = inject(Toasts);
  readonly leave = injectLeave<PartStockRow>();

  /** The presents that the group already has. */
  readonly chargeData = input<readonly { part_name?: unknown }[]>([]);

  protected async pick(part: PartStockRow): Promise<void> {
    // Presents are compared by name, not by `stock_id`, so two stock rows with the same
    // `part_name` count as the same present.
    const isGiven = this.chargeData().some(({ part_name }) => part_name === part.part_name);
    if (isGiven) this.toasts.show('该精品已添加，请勿重复选择');
    else await this.leave({ value: part });
  }
}
