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
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Counting } from '@app/core/stock-taking/counting';
import { StockTakings } from '@app/core/stock-taking/stock-takings';
import { Dialogs } from '@app/core/ui/dialogs';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { allLines, type LineQuery } from '@app/domain/stock-taking/line-query';
import { isCounted, linesOf, type PartCheckStock } from '@app/domain/stock-taking/part-check-stock';

/** A tap that comes sooner after the one before it would confirm a line that nobody has counted. */
const shortestPause = 800;

/** Where parts are counted, one after the other, with the phone in one hand. */
@Component({
  selector: 'page-part-check-stock-operation',
  // The keyboard takes half of the screen.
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
  providers: [Counting],
})
export class PartCheckStockOperationPage implements OnInit {
  private readonly dialogs = inject(Dialogs);
  private readonly leave = injectLeave();
  private readonly stockTakings = inject(StockTakings);
  private readonly toasts = inject(Toasts);
  protected readonly counting = inject(Counting);
  protected readonly work = new Work();
  protected readonly minusIcon = remove;
  protected readonly plusIcon = add;

  readonly partCheckStock = input<PartCheckStock>();

  protected readonly query = signal<LineQuery>(allLines);
  protected readonly menus = signal(countingMenus('ALL'));
  private readonly quantity = viewChild.required<ElementRef<HTMLInputElement>>('quantity');
  private lastConfirmation = 0;

  constructor() {
    inject(BackKey).guard(this.counting.wouldLoseCounts, () => void this.askToLeave());
    const selectedId = computed(() => this.counting.selected()?.pcsDetailId);
    // Whoever types goes on with the next line: what he types takes the place of the count that stands there.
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
    // What is marked is looked for in the whole list.
    const isOpen = !hasMoved && !linesOf(this.counting.stockTaking()).every(isCounted);
    const checkStatus = isOpen ? '0' : 'ALL';
    this.menus.set(countingMenus(checkStatus));
    this.doFilter({ ...allLines, checkStatus });
  }

  protected doFilter(query: LineQuery): void {
    this.query.set(query);
    this.counting.show(query);
  }

  private isTyping(): boolean {
    return document.activeElement === this.quantity().nativeElement;
  }

  /** Keyboards of phones don't tell which key was pressed, and texts are pasted too: what is no digit goes. */
  protected type(field: HTMLInputElement): void {
    const quantity = Number(field.value.replace(/\D/g, ''));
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
    if (isTooSoon) return this.toasts.show('您操作太快了');
    const line = this.counting.selected();
    if (!line) return;
    const isTyping = this.isTyping();
    const remark = this.quantityNow() === (line.quantityStock ?? 0) ? null : await this.askForReason();
    // The question has taken the keyboard away.
    if (isTyping) this.quantity().nativeElement.focus();
    if (remark === undefined) return;
    // What is confirmed during a save would be taken for saved.
    await this.work.ended();
    this.counting.confirm(remark, line);
    // A search that ended with the question has chosen the next line.
    if (this.counting.selected()?.pcsDetailId !== line.pcsDetailId) return;
    if (!this.counting.selectNext()) return this.toasts.show('已到最底部');
    setTimeout(() => this.showSelected(), 200);
  }

  /** Nothing when the line isn't to be confirmed after all. */
  private async askForReason(): Promise<string | undefined> {
    const question = { header: '盈亏说明', placeholder: '点击录入盈亏说明' };
    const { button, text } = await this.dialogs.askForText(question, '取消', '确定');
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

  private async askToLeave(): Promise<void> {
    const answer = await this.dialogs.ask('警告', '您确定要取消当前盘存吗？', '取消', '确定');
    if (answer === '确定') await this.leave({ fallback: 'PartCheckStockListPage' });
  }

  /**
   * The keyboard stays while one counts: what is tapped would move away under the thumb. A search ends with a tap into the
   * list, but not with one on the buttons below: they mean the line that is selected, not the first that is found.
   */
  protected holdFocus(event: Event): void {
    const target = event.target as Element;
    const isCounting = this.isTyping() || !!target.closest('ion-footer');
    if (isCounting && !target.closest('input')) event.preventDefault();
  }
}
