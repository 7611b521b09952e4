/*
 * Walks through linked columns one list at a time, and closes with the chosen values once no
 * further options follow. `chosen` and `texts` grow and shrink together, and the length of
 * `chosen` tells which column is on show. The options, the marked row and the title all derive
 * from these signals, so a step forward or back only has to set them.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { BackKey } from '@app/core/navigation/back-key';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { Answer } from '@app/domain/server/answer';
import type { PickerColumn } from '@app/domain/select/select-columns';
import { EmptyListView } from '../page/empty-list-view';
import { LongList } from '../page/long-list';
import { PickRow } from './pick-row';
import { PickerFrame } from './picker-frame';

/**
 * Linked choices, one after the other, each from a list that can be searched. `pickColumns` opens it if there are too
 * many choices for wheels, or their names are too long.
 */
@Component({
  selector: 'columns-list',
  imports: [EmptyListView, LongList, PickRow, PickerFrame],
  template: `
    <picker-frame
      [title]="title()"
      placeholder="搜索"
      [text]="keyword()"
      (typed)="keyword.set($event)"
      (searched)="keyword.set($event)"
    >
      <button
        *longList="let option of found(); for: found()"
        pick-row
        [attr.aria-current]="option.value === present() || null"
        (click)="choose(option.value)"
      >
        {{ option.text }}
      </button>
      @if (!found().length) {
        <empty-list-view />
      }
    </picker-frame>
  `,
})
export class ColumnsList {
  readonly leave = injectLeave<string[]>();
  readonly columns = input.required<Answer<readonly PickerColumn[]>>();
  readonly values = input<readonly string[]>([]);
  /** The title until something is chosen. */
  readonly heading = input('请选择');

  /** The values chosen so far, one for each column before the present one. */
  private readonly chosen = signal<readonly string[]>([]);
  /**
   * Set both while typing and when the search is committed, so the rows are filtered at each
   * keystroke.
   */
  protected readonly keyword = signal('');
  private readonly texts = signal<readonly string[]>([]);
  protected readonly title = computed(() => this.texts().at(-1) ?? this.heading());

  /**
   * The earlier value for the column on show. After one choice this is `values()[1]`; past the end
   * it is undefined, and no row is marked.
   */
  protected readonly present = computed(() => this.values()[this.chosen().length]);

  private readonly offered = computed(() => this.optionsAfter(this.chosen()));
  protected readonly found = computed(() =>
    this.offered().filter(({ text }) => text.toLowerCase().includes(this.keyword().toLowerCase())),
  );

  /**
   * Once something is chosen, going back undoes the last choice. At the first column the condition
   * is false, so there is no step to undo.
   */
  constructor() {
    inject(BackKey).guard(
      () => this.chosen().length > 0,
      () => this.show(this.chosen().slice(0, -1), this.texts().slice(0, -1)),
    );
  }

  /**
   * The first column offers everything, a later one only the options whose `parentVal` is the
   * value chosen last. A missing `parentVal` counts as an empty text. Past the last column, or
   * before the columns have loaded, the result is empty.
   */
  private optionsAfter(chosen: readonly string[]) {
    const column = this.columns().value()?.[chosen.length];
    return (column?.options ?? []).filter(
      ({ parentVal }) => !chosen.length || (parentVal ?? '') === chosen.at(-1),
    );
  }

  /**
   * Ends as soon as nothing follows the choice, so the result can have fewer values than there are
   * columns. With a single column, choosing "2" finds no second column and gives `['2']`.
   */
  protected choose(value: string): void {
    const chosen = [...this.chosen(), value];
    const { text = '' } = this.offered().find((option) => option.value === value) ?? {};
    if (this.optionsAfter(chosen).length) this.show(chosen, [...this.texts(), text]);
    else void this.leave({ value: chosen });
  }

  /**
   * The keyword is cleared as well, or the old search would go on filtering the next list.
   */
  private show(chosen: readonly string[], texts: readonly string[]): void {
    this.chosen.set(chosen);
    this.texts.set(texts);
    this.keyword.set('');
  }
}
