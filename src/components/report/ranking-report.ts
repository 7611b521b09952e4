import { Component, computed, inject, input, output, signal, type OnInit } from '@angular/core';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { AskedList } from '@app/core/lists/asked-list';
import { Rankings } from '@app/core/report/rankings';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import { displayName, sharePercent, sumOf, type RankRow } from '@app/domain/report/ranks';
import { figureOf, targetOf, type Ranking, type RankingQuestion } from '@app/domain/report/rankings';
import { ListContent } from '../page/list-content';
import { ListFilterBarComponent, type ListFilterButton, type MenuChange } from '../page/list-filter-bar';
import { PageHeader } from '../page/page-header';
import { RankListComponent } from './rank-list';

type MenuButton = ListFilterButton & { key: keyof RankingQuestion };

/** A tapped row, and the conditions with which the ranking was loaded. */
export interface RankTap {
  row: RankRow;
  title: string;
  question: RankingQuestion;
}

/** The whole content of a page with a ranking: its menus, its total and its rows. */
@Component({
  selector: 'ranking-report',
  imports: [IonSelect, IonSelectOption, ListContent, ListFilterBarComponent, PageHeader, RankListComponent],
  templateUrl: './ranking-report.html',
  styleUrl: './ranking-report.scss',
})
export class RankingReport implements OnInit {
  private readonly rankings = inject(Rankings);
  private readonly unitOptions = inject(UnitOptions);

  readonly ranking = input.required<Ranking>();
  readonly opened = output<RankTap>();

  /** The figure that the user has chosen. The rows already contain all figures, so no new request is needed. */
  protected readonly display = signal<RankingQuestion>({});
  protected readonly rows = new AskedList<RankRow, RankingQuestion>({
    question: {},
    load: (question) => this.rankings.rows(this.ranking(), { ...question, ...this.display() }),
  });
  protected readonly figure = computed(() =>
    figureOf(this.ranking(), { ...this.rows.question(), ...this.display() }),
  );
  /** Belongs to the rows on the screen, even while others are loading. */
  protected readonly target = computed(() => targetOf(this.ranking(), this.rows.answered() ?? {}));
  protected readonly total = computed(() =>
    this.figure().isPercent
      ? undefined
      : this.ranking().formatTotal(sumOf(this.rows.list(), this.figure().value)),
  );
  protected readonly valueRender = computed(() => (this.figure().isPercent ? sharePercent : undefined));

  protected readonly stations = new Latest(() => this.unitOptions.stations());
  protected readonly buttons = computed((): MenuButton[] => {
    const { menus, start } = this.ranking();
    const stations = this.stations.value() ?? [{ label: '全部站点', value: null }];
    return [
      { type: 'menu', title: '站点', key: 'stationId', options: stations },
      ...menus.map((menu): MenuButton => ({ ...menu, type: 'menu', value: start[menu.key] })),
    ];
  });
  /** Whether the figure is chosen on the card, because no menu offers it. */
  protected readonly isChosenOnCard = computed(() => {
    const { figureKey, menus } = this.ranking();
    return !menus.some(({ key }) => key === figureKey);
  });

  ngOnInit(): void {
    this.stations.prepare();
    void this.rows.change(this.ranking().start);
  }

  protected choose({ target: { key }, value }: MenuChange<MenuButton>): void {
    const change = { [key]: value ?? undefined };
    if (key === this.ranking().figureKey) this.display.set(change);
    else void this.rows.change(change);
  }

  protected open(row: RankRow): void {
    this.opened.emit({
      row,
      title: displayName(row, this.target().names),
      question: this.rows.answered()!,
    });
  }
}
