import { AskedList, type ListSource, type Search } from './asked-list';
import type { ListPage } from './list-page';

/**
 * A list that is asked for by a search alone, such as a picker's: `new ListLoader((pageNo, keyword) => …)`. When something
 * else changes that `load` reads, `change()` asks anew.
 */
export class ListLoader<Row> extends AskedList<Row> {
  constructor(
    load: (pageNo: number, keyword: string) => Promise<ListPage<Row>>,
    idOf?: ListSource<Row, Search, undefined>['idOf'],
  ) {
    super({ question: { keyword: '' }, load: ({ keyword }, pageNo) => load(pageNo, keyword), idOf });
  }
}
