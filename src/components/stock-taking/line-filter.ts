import { Component, input, model } from '@angular/core';
import type { LineQuery } from '@app/domain/stock-taking/line-query';
import { ListFilterBarComponent, type ListFilterButton, type MenuChange } from '../page/list-filter-bar';
import { SearchField } from '../page/search-field';

/** A menu names the part of the query that it changes. */
type Menu = ListFilterButton & { name: keyof LineQuery };

const order: Menu = {
  type: 'menu',
  name: 'orderBy',
  title: '库位排序',
  options: [
    { label: '库位 ↓  ', value: 'depositPosition ASC', default: true },
    { label: '库位 ↑  ', value: 'depositPosition DESC' },
  ],
};

/** The menus for a stock-taking that is only viewed. */
export const detailMenus: readonly Menu[] = [
  order,
  {
    type: 'menu',
    name: 'profitLossState',
    title: '只看盈亏',
    options: [
      { label: '全部', value: 'ALL', default: true },
      { label: '只看盘盈', value: '1' },
      { label: '只看盘亏', value: '0' },
    ],
  },
];

/** The menus for a stock-taking that is being counted. `value` is the first choice of lines. */
export function countingMenus(value: LineQuery['checkStatus']): readonly Menu[] {
  return [
    order,
    {
      type: 'menu',
      name: 'checkStatus',
      title: '只看未盘',
      value,
      options: [
        { label: '全部', value: 'ALL' },
        { label: '只看已盘', value: '1' },
        { label: '只看未盘', value: '0' },
      ],
    },
  ];
}

/** Filters the lines of a stock-taking. The page keeps the query and applies it. */
@Component({
  selector: 'line-filter',
  imports: [ListFilterBarComponent, SearchField],
  template: `
    <list-filter-bar [buttons]="menus()" (menuChange)="choose($event)" />
    <div>
      <search-field placeholder="配件名称/编码" (searched)="change({ part: $event })" />
      <search-field placeholder="库位" (searched)="change({ position: $event })" />
    </div>
  `,
  styles: `
    :host {
      display: block;
      background: #fff;
    }

    div {
      display: grid;
      grid-template-columns: 3fr 2fr;
      padding: 4px;
      border-bottom: 1px solid var(--ion-border-color);
      font-size: 0.875rem;
    }
  `,
})
export class LineFilter {
  readonly menus = input.required<readonly Menu[]>();
  readonly query = model.required<LineQuery>();

  protected choose({ target, value }: MenuChange<Menu>): void {
    this.change({ [target.name]: value });
  }

  protected change(query: Partial<LineQuery>): void {
    this.query.update((before) => ({ ...before, ...query }));
  }
}
