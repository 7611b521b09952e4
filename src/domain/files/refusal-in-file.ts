import { generalFailure, refusalOf } from '../server/wire';

/** Pages, and the tables that many systems write as pages and call .xls. */
const mayBePage = /\.x?html?$/i;
const officePage = /schemas-microsoft-com:office/;

/**
 * Why that is no file which came with a success: a server refuses a file with a short reply, as it refuses any request,
 * and whatever stands before it answers with a page or with nothing. Null when it is one.
 */
export function refusalInFile(fileName: string, start: string): string | null {
  if (!start) return generalFailure;
  if (/^\s*\{/.test(start)) {
    try {
      return refusalOf(JSON.parse(start));
    } catch {
      // A file that merely looks like a reply.
      return null;
    }
  }
  const isPage = /^\s*<(!doctype html|html)\b/i.test(start);
  return isPage && !mayBePage.test(fileName) && !officePage.test(start) ? generalFailure : null;
}
