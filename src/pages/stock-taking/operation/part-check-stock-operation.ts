import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  input,
  signal,
  viewChild,
  type ElementRef,
  type OnInit,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { add, remove } from 'ionicons/icons';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { LightIcon } from '@app/components/page/light-icon';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { countingMenus, LineFilter } from '@app/components/stock-taking/line-filter';
import { PartCheckStockDetailHeaderComponent } from '@app/components/stock-taking/part-check-stock-detail-header';
import { PartCheckStockDetailItemComponent } from '@app/components/stock-taking/part-check-stock-detail-item';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Counting } from '@app/core/stock-taking/counting';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { ShownLine } from '@app/domain/stock-taking/counting';
import { allLines, type LineQuery } from '@app/domain/stock-taking/line-query';
import { isCounted, linesOf, type PartCheckStock } from '@app/domain/stock-taking/part-check-stock';
import { readTyped } from '@app/domain/text/typed-text';

/** In milliseconds. A second tap on 确认 that comes sooner would confirm the next line, which nobody has counted yet. */
const shortestPause = 800;

/** Where parts are counted, one after the other, with the phone in one hand. */
@Component({
  selector: 'page-part-check-stock-operation',
  // The window shrinks when the keyboard opens, so the selected line is scrolled into sight again.
  host: { '(window:resize)': 'showSelected()' },
  imports: [
    EmptyListView,
    IonButton,
    IonContent,
    IonFooter,
    LightIcon,
    LineFilter,
    LongList,
    PageHeader,
    PartCheckStockDetailHeaderComponent,
    PartCheckStockDetailItemComponent,
  ],
  templateUrl: './part-check-stock-operation.html',
  styleUrl: './part-check-stock-operation.scss',
  providers: [Counting, Work],
})
export class PartCheckStockOperationPage implements OnInit {
  private readonly dialogs = inject(Dialogs);
  private readonly leave = injectLeave();
  private readonly stockTakings = inject(StockTakings);
  private readonly toasts = inject(Toasts);
  protected readonly counting = inject(Counting);
  protected readonly work = inject(Work);
  protected readonly minusIcon = remove;
  protected readonly plusIcon = add;

  readonly partCheckStock = input<PartCheckStock>();

  protected readonly query = signal<LineQuery>(allLines);
  protected readonly menus = signal(countingMenus('ALL'));
  private readonly quantity = viewChild.required<ElementRef<HTMLInputElement>>('quantity');
  private lastConfirmation = 0;
  /** The question for a reason, while it is open. The list behind it isn't filtered until it is answered. */
  private reason?: Promise<string | null | undefined>;

  constructor() {
    guardChanges(this.counting.wouldLoseCounts, {
      fallback: 'PartCheckStockListPage',
      question: { header: '警告', message: '您确定要取消当前盘存吗？', buttons: ['取消', '确定'] },
    });
    const selectedId = computed(() => this.counting.selected()?.pcsDetailId);
    // While the user types counts, the next line's count is selected, so that typing replaces it.
    afterRenderEffect(() => {
      selectedId();
      if (this.isTyping()) this.quantity().nativeElement.select();
    });
  }

  ngOnInit(): void {
    const stockTaking = this.partCheckStock();
    if (!stockTaking) return void this.leave({ fallback: 'PartCheckStockListPage' });
    this.stockTakings.open(stockTaking);
    const { hasMoved, hasYielded } = this.counting.begin();
    if (hasMoved) void this.warnOfStocks();
    if (hasYielded) this.toasts.show('有配件已被其他人盘点，以其结果为准');
    // Lines whose stock has moved are marked. All lines are shown then, so that none of these is hidden.
    const isOpen = !hasMoved && !linesOf(this.counting.stockTaking()).every(isCounted);
    const checkStatus = isOpen ? '0' : 'ALL';
    this.menus.set(countingMenus(checkStatus));
    void this.doFilter({ ...allLines, checkStatus });
  }

  protected async doFilter(query: LineQuery): Promise<void> {
    await this.reason;
    this.query.set(query);
    this.counting.show(query);
  }

  private isTyping(): boolean {
    return document.activeElement === this.quantity().nativeElement;
  }

  /**
   * Keyboards of phones don't tell which key was pressed, and texts are pasted too: the first whole number in them
   * counts.
   */
  protected type(field: HTMLInputElement): void {
    const quantity = Number(/\d+/.exec(readTyped(field.value, 'number'))?.[0] ?? 0);
    field.value = String(quantity);
    this.counting.count(quantity);
  }

  protected down(): void {
    this.counting.count(Math.max(0, this.quantityNow() - 1));
  }

  protected up(): void {
    this.counting.count(this.quantityNow() + 1);
  }

  private quantityNow(): number {
    return this.counting.selected()?.quantityCurrent ?? 0;
  }

  protected async confirm(): Promise<void> {
    const now = Date.now();
    const isTooSoon = now - this.lastConfirmation < shortestPause;
    this.lastConfirmation = now;
    if (isTooSoon || this.reason) return this.toasts.show('您操作太快了');
    const line = this.counting.selected();
    if (!line) return;
    const isTyping = this.isTyping();
    this.reason = this.askForReason(line).finally(() => (this.reason = undefined));
    const remark = await this.reason;
    // The question has closed the keyboard.
    if (isTyping) this.quantity().nativeElement.focus();
    if (remark === undefined) return;
    this.counting.confirm(remark, line);
    // The user may have selected another line before the question appeared.
    if (this.counting.selected()?.pcsDetailId !== line.pcsDetailId) return;
    if (!this.counting.selectNext()) return this.toasts.show('已到最底部');
    setTimeout(() => this.showSelected(), 200);
  }

  /** Null when the count agrees with the books and needs no reason; undefined when the user cancels. */
  private async askForReason({ partName, quantityStock }: ShownLine): Promise<string | null | undefined> {
    if (this.quantityNow() === (quantityStock ?? 0)) return null;
    const question = { header: '盈亏说明', message: partName, placeholder: '点击录入盈亏说明' };
    const { button, text } = await this.dialogs.askForText(question, '取消', '确定');
    // A line that was confirmed during a save would be taken for saved, so the save is awaited.
    await this.work.ended();
    return button === '确定' ? text : undefined;
  }

  protected showSelected(): void {
    const { pcsDetailId = '' } = this.counting.selected() ?? {};
    document.getElementById(pcsDetailId)?.scrollIntoView({ block: 'end' });
  }

  protected async savePartDetails(): Promise<void> {
    const answer = await this.work.run(() => this.counting.save());
    if (!answer) return;
    if (answer.result === 'saved') this.toasts.show('保存成功');
    else if (answer.result === 'outdated') this.toasts.show('盘存单可能已被其他人更改，请返回列表刷新后再试');
    else await this.warnOfStocks();
  }

  private async warnOfStocks(): Promise<void> {
    await this.dialogs.ask('警告', '部分配件库存数量已发生变化，在配件列表上将标识为红色', '确定');
  }

  /**
   * The keyboard stays while one counts: what is tapped would move away under the thumb. A search ends with a tap into
   * the list, but not with one on the buttons below: they mean the line that is selected, not the first that is found.
   */
  protected holdFocus(event: Event): void {
    const target = event.target as Element;
    const isCounting = this.isTyping() || !!target.closest('ion-footer');
    if (isCounting && !target.closest('input')) event.preventDefault();
  }
}
