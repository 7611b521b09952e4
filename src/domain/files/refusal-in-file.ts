import { generalFailure, refusalOf } from '../server/wire';

/** Files that may rightly be HTML: web pages, and tables that many systems write as HTML and call .xls. */
const mayBePage = /\.x?html?$/i;
const officePage = /schemas-microsoft-com:office/;

/**
 * The message if a successful download brought something else than the file, or null if it brought the file. A server
 * refuses a file with a short JSON reply, like any request. A proxy before the server answers with a page, or with
 * nothing.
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
