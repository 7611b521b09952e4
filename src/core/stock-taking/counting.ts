import { computed, inject, Injectable, signal } from '@angular/core';
import dayjs from 'dayjs/esm';
import { userNumberOf } from '@app/domain/account/login-user';
import {
  documentWithStocks,
  hasMoved,
  stillOpen,
  withCounts,
  withCurrentStocks,
  withoutMarks,
  withStocks,
  type ShownLine,
  type UnsavedCounts,
} from '@app/domain/stock-taking/counting';
import { findLines, type LineQuery } from '@app/domain/stock-taking/line-query';
import { linesOf, type PartCheckStock } from '@app/domain/stock-taking/part-check-stock';
import { Session } from '../session/session';
import { StockTakings, type SaveResult } from './stock-takings';

/**
 * The counts that the user makes for the open document. The shown lines hold what he is typing, a working copy holds
 * the confirmed counts, and the document itself only holds what the server has stored, so that leaving without saving
 * changes nothing. Provided by the counting page.
 */
@Injectable()
export class Counting {
  private readonly session = inject(Session);
  private readonly stockTakings = inject(StockTakings);

  private readonly copy = signal<PartCheckStock>({ documentNo: '' });
  private readonly shown = signal<readonly ShownLine[]>([]);
  private readonly unsaved = signal<UnsavedCounts>(new Map());
  /** A colleague has changed the document since it was loaded. */
  private readonly isOutdated = signal(false);

  readonly stockTaking = this.copy.asReadonly();
  readonly lines = this.shown.asReadonly();
  readonly selected = computed(() => this.shown().find(({ selected }) => selected));
  /** If the document has to be loaded again, the counts are kept for that and aren't lost. */
  readonly wouldLoseCounts = computed(() => !!this.unsaved().size && !this.isOutdated());

  /**
   * Takes over the open document, with the counts that were kept for it. `hasMoved`: the stock of something counted has
   * changed meanwhile. `hasYielded`: a colleague's count has replaced one of the user's.
   */
  begin(): { hasMoved: boolean; hasYielded: boolean } {
    const opened = this.stockTakings.opened()!;
    const kept = this.stockTakings.takeKept(opened.documentNo);
    this.unsaved.set(stillOpen(opened, kept));
    const counted = withCounts(opened, this.unsaved());
    this.copy.set(withCurrentStocks(counted));
    return { hasMoved: linesOf(counted).some(hasMoved), hasYielded: this.unsaved().size < kept.size };
  }

  /** Shows the lines that match. Counts that haven't been confirmed are lost. */
  show(query: LineQuery): void {
    this.shown.set(findLines(linesOf(this.copy()), query));
    this.select(this.shown()[0]);
  }

  select(line: ShownLine | undefined): void {
    if (!line) return;
    this.shown.update((lines) =>
      lines.map((other) => {
        if (other.pcsDetailId !== line.pcsDetailId)
          return other.selected ? { ...other, selected: false } : other;
        return {
          ...other,
          selected: true,
          // 0 is a count too.
          quantityCurrent: other.quantityCurrent ?? other.quantityFact ?? 0,
          positionCurrent: other.positionCurrent ?? other.depositPosition ?? '',
        };
      }),
    );
  }

  /** Tells whether there is a next line. */
  selectNext(): boolean {
    const next = this.lines()[this.lines().indexOf(this.selected()!) + 1];
    this.select(next);
    return !!next;
  }

  count(quantityCurrent: number): void {
    this.changeSelected({ quantityCurrent });
  }

  move(positionCurrent: string): void {
    this.changeSelected({ positionCurrent });
  }

  private changeSelected(changes: Partial<ShownLine>): void {
    this.changeLine(this.selected()?.pcsDetailId, changes);
  }

  private changeLine(id: string | undefined, changes: Partial<ShownLine>): void {
    this.shown.update((lines) =>
      lines.map((line) => (line.pcsDetailId === id ? { ...line, ...changes } : line)),
    );
  }

  /**
   * `remark` explains a difference; it is null if there is none. `line` is the one for which the remark was asked,
   * since the user may have chosen another one meanwhile.
   */
  confirm(remark: string | null, line = this.selected()!): void {
    const { pcsDetailId, quantityCurrent = 0, positionCurrent, quantityStock } = line;
    const user = this.session.user();
    const count = {
      depositPosition: positionCurrent,
      quantityFact: quantityCurrent,
      quantityStock,
      remark,
      checkStatus: 1,
      checkTime: dayjs().format('YYYY-MM-DD HH:mm:ss.SSS'),
      checkUserNo: user && userNumberOf(user),
      checkUserName: user?.extend.userName,
    };
    const stored = linesOf(this.stockTakings.opened()!).find((line) => line.pcsDetailId === pcsDetailId);
    const counts: UnsavedCounts = new Map([[pcsDetailId, { count, countedBefore: stored?.checkTime }]]);
    this.changeLine(pcsDetailId, count);
    this.copy.update((stockTaking) => withCounts(stockTaking, counts));
    this.unsaved.update((unsaved) => new Map([...unsaved, ...counts]));
    this.keepIfOutdated();
  }

  private keepIfOutdated(): void {
    if (this.isOutdated()) this.stockTakings.keep(this.copy().documentNo, this.unsaved());
  }

  async save(): Promise<SaveResult> {
    const result = await this.stockTakings.save(this.copy());
    if (result === 'outdated') {
      this.isOutdated.set(true);
      this.keepIfOutdated();
    } else if (result === 'saved') {
      this.copy.set(this.stockTakings.opened()!);
      this.shown.update(withoutMarks);
      this.unsaved.set(new Map());
    } else {
      this.copy.update((stockTaking) => documentWithStocks(stockTaking, result));
      this.shown.update((lines) => withStocks(lines, result));
    }
    return result;
  }
}
