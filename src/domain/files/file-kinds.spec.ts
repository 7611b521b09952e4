/*
 * Checks that the last suffix, in capitals or not, picks both kind and icon, and that unknown or
 * missing suffixes get the fallbacks.
 */
import { FileType, getFileTypeByUrl, getIconByUrl } from './file-kinds';

test.each([
  ['report.final.PDF', FileType.PDF, 'pdf'],
  ['photo.jpeg', FileType.IMG, 'image'],
  ['合同', FileType.Other, 'file'],
  ['a.zip', FileType.Other, 'file'],
  ['a.', FileType.Other, 'file'],
  ['a.b/c', FileType.Other, 'file'],
])('%s', (path, type, icon) => {
  expect([getFileTypeByUrl(path), getIconByUrl(path)]).toEqual([type, `assets/imgs/file/${icon}.png`]);
});
