import { AskedList, type ListSource, type Search } from './asked-list';
import type { ListPage } from './list-page';

/**
 * A list that is only asked for by a search text, such as a picker's: `new ListLoader((pageNo, keyword) => …)`. If
 * `load` reads something else too, call `change()` when that has changed.
 */
export class ListLoader<Row> extends AskedList<Row> {
  constructor(
    load: (pageNo: number, keyword: string) => Promise<ListPage<Row>>,
    idOf?: ListSource<Row, Search, undefined>['idOf'],
  ) {
    super({ question: { keyword: '' }, load: ({ keyword }, pageNo) => load(pageNo, keyword), idOf });
  }
}
