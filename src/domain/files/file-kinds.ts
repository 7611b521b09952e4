/** A file that the dealership server keeps. */
export interface FileUrlItem {
  fileName: string;
  filePath: string;
}

export enum FileType {
  IMG,
  PDF,
  Office,
  TEXT,
  Other,
}

/** Icon and kind of each suffix. */
const kinds: Record<string, { type: FileType; icon: string }> = {
  JPG: { type: FileType.IMG, icon: 'image' },
  JPEG: { type: FileType.IMG, icon: 'image' },
  PNG: { type: FileType.IMG, icon: 'image' },
  BMP: { type: FileType.IMG, icon: 'image' },
  GIF: { type: FileType.IMG, icon: 'image' },
  DOC: { type: FileType.Office, icon: 'word' },
  DOCX: { type: FileType.Office, icon: 'word' },
  XLS: { type: FileType.Office, icon: 'excel' },
  XLSX: { type: FileType.Office, icon: 'excel' },
  PPT: { type: FileType.Office, icon: 'ppt' },
  PPTX: { type: FileType.Office, icon: 'ppt' },
  PDF: { type: FileType.PDF, icon: 'pdf' },
  TXT: { type: FileType.TEXT, icon: 'text' },
};

/** What follows the last "." of a name or path, in capitals. */
export function getSuffix(path: string): string | undefined {
  // The whole path is searched, not just the file name: "a.b/c" gives "B/C", which matches no
  // kind, and "a." gives an empty text.
  const dot = path.lastIndexOf('.');
  return dot < 0 ? undefined : path.slice(dot + 1).toUpperCase();
}

export function getFileTypeByUrl(path: string): FileType {
  // `??` is needed here, since FileType.IMG is 0: with `||` an image would turn into Other.
  return kinds[getSuffix(path) ?? '']?.type ?? FileType.Other;
}

export function getIconByUrl(path: string): string {
  return `assets/imgs/file/${kinds[getSuffix(path) ?? '']?.icon ?? 'file'}.png`;
}

export function getFileName(path: string): string {
  // Without a "/" the search gives -1, so the slice starts at 0 and keeps the whole text; a path
  // that ends in "/" gives an empty name.
  return path.slice(path.lastIndexOf('/') + 1);
}
