/*
 * Shows one stock-taking document and leads to counting and submitting it. The document handed in
 * is opened in the shared service, and from then on the page reads it from there, so lines that
 * are loaded or counted elsewhere show up here. The lines found, and whether the two buttons are
 * offered, are derived from that document, the query and the user. Both actions first make sure
 * that the lines have come.
 */
import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { AnswerView } from '@app/components/page/answer-view';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { detailMenus, LineFilter } from '@app/components/stock-taking/line-filter';
import { PartCheckStockDetailHeaderComponent } from '@app/components/stock-taking/part-check-stock-detail-header';
import { PartCheckStockDetailItemComponent } from '@app/components/stock-taking/part-check-stock-detail-item';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { mayCount, maySubmit } from '@app/domain/stock-taking/document-actions';
import { allLines, findLines } from '@app/domain/stock-taking/line-query';
import { isCounted, linesOf, type PartCheckStock } from '@app/domain/stock-taking/part-check-stock';

/** A stock-taking document with its lines. From here its parts are counted, and it is submitted when all are. */
@Component({
  selector: 'page-part-check-stock-detail',
  imports: [
    AnswerView,
    IonButton,
    IonContent,
    IonFooter,
    IonToolbar,
    LineFilter,
    LongList,
    PageHeader,
    PartCheckStockDetailHeaderComponent,
    PartCheckStockDetailItemComponent,
  ],
  templateUrl: './part-check-stock-detail.html',
  styleUrl: './part-check-stock-detail.scss',
})
export class PartCheckStockDetailPage implements OnInit {
  private readonly leave = injectLeave();
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  private readonly stockTakings = inject(StockTakings);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();

  readonly partCheckStock = input<PartCheckStock>();

  /**
   * The input acts as a gate: without it, a document opened earlier in the service isn't shown by
   * mistake. The stand-by document with an empty number has no lines, so the computed values below
   * need no check for a missing one.
   */
  protected readonly stockTaking = computed(
    () => (this.partCheckStock() && this.stockTakings.opened()) ?? { documentNo: '' },
  );
  /**
   * The number is read on each load. The lines found are taken from `stockTaking()`, not from the
   * value of this loader.
   */
  protected readonly lines = new Latest(() => this.stockTakings.loadLines(this.stockTaking().documentNo));
  protected readonly menus = detailMenus;
  protected readonly query = signal(allLines);
  protected readonly found = computed(() => findLines(linesOf(this.stockTaking()), this.query()));

  protected readonly displayCheckBtn = computed(() => mayCount(this.stockTaking(), this.session.user()));
  protected readonly displaySubmitBtn = computed(() => maySubmit(this.stockTaking(), this.session.user()));

  ngOnInit(): void {
    const stockTaking = this.partCheckStock();
    // Has to happen before the lines are asked for, because `stockTaking()` supplies the document
    // number. A page without a document goes to the list instead.
    if (stockTaking) this.stockTakings.open(stockTaking);
    else void this.leave({ fallback: 'PartCheckStockListPage' });
  }

  /** Lines that are known aren't loaded again. What colleagues have counted shows after the list has been refreshed. */
  ionViewWillEnter(): void {
    // Ionic calls this on each entry, also on the way back from counting. A document whose list is
    // empty is therefore asked for again.
    if (this.partCheckStock() && !linesOf(this.stockTaking()).length) void this.lines.refresh();
  }

  /** Nobody counts or submits a document whose lines have failed to come. */
  private async hasLines(): Promise<boolean> {
    // Looks at whether the lines are there, not at how many: an empty list that has arrived counts
    // as loaded. Only without one does the loader get to decide.
    return !!this.stockTaking().partCheckStockDetails || this.work.has(this.lines);
  }

  protected async toCheck(): Promise<void> {
    if (!(await this.hasLines())) return;
    // Passes the document from the service, since the input is still what the opener handed in.
    await this.pages.push('PartCheckStockOperationPage', { partCheckStock: this.stockTaking() });
  }

  protected async toSubmit(): Promise<void> {
    if (!(await this.hasLines())) return;
    // Counts not yet saved would look like uncounted parts in the next check, and its message
    // would send the user to count again. So this comes first. It stops only users who may count,
    // as the advice is to go and save.
    if (this.displayCheckBtn() && this.stockTakings.keepsCounts(this.stockTaking().documentNo))
      return this.toasts.show('盘点数尚未保存，无需重盘：请返回列表刷新，再进入盘点点保存');
    // One uncounted line is enough to stop the submission. The check covers the whole document,
    // not just the lines that the current query finds.
    if (!linesOf(this.stockTaking()).every(isCounted)) return this.toasts.show('当前盘存单存在未盘点的配件');
    const { closed } = this.pages.modal('PartCheckStockSubmitPage', { partCheckStock: this.stockTaking() });
    // A truthy result means the document was submitted, so there is nothing left to do here.
    // Otherwise the page stays open.
    if (await closed) return this.leave({ fallback: 'PartCheckStockListPage' });
    // Looks whether a submission without an answer has arrived. A failure isn't reported: the next submission looks
    // again.
    await this.stockTakings.lookForSubmission(this.stockTaking().documentNo).catch(() => undefined);
  }
}
