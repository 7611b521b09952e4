import { AskedList, type AnyList, type Look } from './asked-list';
import type { ListPage } from './list-page';

export type AnyListLoader = AnyList;

/** A list that is asked for by a search alone, such as a picker's: `new ListLoader((pageNo, keyword) => …)`. */
export class ListLoader<Row> extends AskedList<Row> {
  constructor(
    load: (pageNo: number, keyword: string) => Promise<ListPage<Row>>,
    idOf?: (row: Row) => unknown,
  ) {
    super({ question: { keyword: '' }, load: ({ keyword }, pageNo) => load(pageNo, keyword), idOf });
  }

  /** After a change of what `load` reads by itself. */
  ask(look?: Look): Promise<void> {
    return this.change({}, look);
  }

  search(keyword: string, look?: Look): Promise<void> {
    return this.change({ keyword }, look);
  }
}
