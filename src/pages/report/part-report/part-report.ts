/*
 * Shows one parts report as a filtered table; which report it is comes from the required input.
 * The input decides the columns, the filter buttons and the query, while AskedList holds the
 * current question and its rows. A button changes one field of the question through AskedList, and
 * the load function turns the whole question into a query.
 */
import { Component, computed, inject, input, type OnInit } from '@angular/core';
import { ListContent } from '@app/components/page/list-content';
import {
  ListFilterBarComponent,
  type ListFilterButton,
  type MenuChange,
} from '@app/components/page/list-filter-bar';
import { PageHeader } from '@app/components/page/page-header';
import { DataTable } from '@app/components/table/data-table';
import { AskedList } from '@app/core/lists/asked-list';
import { PartFigures } from '@app/core/report/part-figures';
import { Latest } from '@app/core/server/latest';
import { UnitOptions } from '@app/core/session/unit-options';
import { allUnits } from '@app/domain/company/station-options';
import {
  partReportQuery,
  partReportTable,
  type PartReport,
  type PartReportQuestion,
  type PartReportRow,
} from '@app/domain/report/part-reports';
import { today } from '@app/domain/time/days';

/**
 * Each button carries the question field it sets, so one handler can serve the unit and both
 * dates.
 */
type FilterButton = ListFilterButton & { key: keyof PartReportQuestion };

/** A report on parts or repairs for a station, a department and a period, as a table with totals. */
@Component({
  selector: 'part-report',
  imports: [DataTable, ListContent, ListFilterBarComponent, PageHeader],
  templateUrl: './part-report.html',
  styles: ':host { display: contents; }',
})
export class PartReportView implements OnInit {
  private readonly figures = inject(PartFigures);
  private readonly unitOptions = inject(UnitOptions);

  readonly report = input.required<PartReport>();

  private readonly units = new Latest(() => this.unitOptions.options());
  /**
   * A required input can't be read while the fields are being initialised, so the question starts
   * with today and ngOnInit puts in the report's own first day.
   */
  protected readonly rows = new AskedList<PartReportRow, PartReportQuestion>({
    question: { unit: [], beginTime: today(), endTime: today() },
    load: (question) => {
      // The units may not have come yet; the query is then built with an empty list.
      const query = partReportQuery(this.report(), question, this.units.value() ?? []);
      return this.figures.rows(this.report(), query);
    },
  });

  protected readonly columns = computed(() => partReportTable(this.report()));
  protected readonly buttons = computed((): FilterButton[] => {
    // Only some reports offer a choice of unit to count by, and the others get no menu. The first
    // option is the default: index 0 gives true, index 1 gives false.
    const { choice } = this.report();
    return [
      { type: 'select', title: allUnits, key: 'unit', join: ' ', choices: this.units },
      { type: 'date', title: '开始时间', key: 'beginTime', default: this.firstDay() },
      { type: 'date', title: '结束时间', key: 'endTime' },
      ...(choice
        ? [
            {
              type: 'menu' as const,
              title: '统计单位',
              key: 'choice' as const,
              options: choice.options.map((option, index) => ({ ...option, default: !index })),
            },
          ]
        : []),
    ];
  });

  private firstDay(): string {
    // For a report by month, 2026-12-17 is cut to 2026-12 and becomes 2026-12-01; other reports
    // begin today.
    return this.report().isOfMonth ? `${today().slice(0, 7)}-01` : today();
  }

  ngOnInit(): void {
    this.units.prepare();
    void this.rows.change({ beginTime: this.firstDay() });
  }

  protected onSelectChange({ target, value }: { target: FilterButton; value: string[] }): void {
    // A date comes in parts, so 2026, 12 and 17 are joined to 2026-12-17. The unit stays an array,
    // as the question expects.
    void this.rows.change({ [target.key]: target.key === 'unit' ? value : value.join('-') });
  }

  protected onMenuChange({ value }: MenuChange<FilterButton>): void {
    void this.rows.change({ choice: String(value) });
  }
}
