import { Component, computed, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { AnyCharge, CatalogueEntry } from '@app/domain/contract/contract-row';
import { isSameValue } from '@app/domain/select/options';
import { EmptyListView } from '../page/empty-list-view';
import { LongList } from '../page/long-list';
import { PickerFrame } from '../picker/picker-frame';
import { AmountPipe } from '../text/pipes';

/** Chooses what to charge for from a catalogue. Gives the chosen entries, in the order in which they were ticked. */
@Component({
  selector: 'cost-list',
  imports: [AmountPipe, EmptyListView, IonButton, LongList, PickerFrame],
  templateUrl: './cost-list.html',
  styleUrl: './cost-list.scss',
})
export class CostListComponent {
  readonly leave = injectLeave<CatalogueEntry[]>();

  readonly data = input<readonly CatalogueEntry[]>([]);
  readonly title = input.required<string>();
  /** Charges that the contract has already. They can't be chosen again. */
  readonly chargeData = input<readonly AnyCharge[]>([]);

  private readonly keyword = signal('');
  protected readonly shown = computed(() => {
    const keyword = this.keyword();
    return this.data().filter((entry) =>
      Object.values(entry).some((value) => String(value ?? '').includes(keyword)),
    );
  });
  /** In the order in which they were ticked. Entries that a search hides stay chosen. */
  protected readonly chosen = signal<readonly CatalogueEntry[]>([]);
  protected readonly isWhole = signal(false);
  protected readonly noneTitle = computed(() =>
    ['改装明细', '消贷费用'].includes(this.title()) ? '取消' : '全选',
  );
  protected readonly nameTitle = computed(() => (this.title() === '保险明细' ? '险种名称' : '项目名称'));

  protected isPresent({ charge_id }: CatalogueEntry): boolean {
    return this.chargeData().some((row) => !!charge_id && isSameValue(row.charge_id, charge_id));
  }

  protected refresh(keyword: string): void {
    this.keyword.set(keyword);
  }

  protected checkItem(entry: CatalogueEntry): void {
    this.chosen.update((rows) =>
      rows.includes(entry) ? rows.filter((other) => other !== entry) : [...rows, entry],
    );
  }

  /** Ticks all entries in sight, or unticks all. */
  protected tickAll(isWhole: boolean): void {
    this.isWhole.set(isWhole);
    this.chosen.set(isWhole ? this.shown().filter((entry) => !this.isPresent(entry)) : []);
  }

  protected save(): Promise<void> {
    return this.leave({ value: [...this.chosen()] });
  }
}
