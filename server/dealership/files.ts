import { createHmac, randomBytes } from 'node:crypto';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { findStaff, type Company, type StoredFile } from './company';
import { Refusal, type Call, type Endpoint } from './endpoint';

/**
 * Types that a browser may show. Files of all others are only downloaded, so that no upload can act as a page of this
 * server.
 */
const shownKinds = /^(image\/(png|jpeg|gif|webp)|application\/pdf|text\/plain)$/;

/** Pictures need no login, since nobody can guess their addresses. */
const picturePath = '/Attachment/Attachment_picture.action';
const secret = randomBytes(32);
const keyOf = (name: string) => createHmac('sha256', secret).update(name).digest('hex');

function pictureAddress({ record }: Company, name: string): string {
  return `${record.serverUrl}${picturePath}?key=${keyOf(name)}`;
}

/** Turns the stored names of pictures, joined by ";", into their addresses, joined by ",". */
export function pictureAddresses(company: Company, names: unknown): string {
  return String(names ?? '')
    .split(';')
    .filter((name) => name)
    .map((name) => pictureAddress(company, name))
    .join(',');
}

/** The address of a small picture ends with "-avatar". This server sends the same picture for both. */
function sendPicture({ company, params }: Call): Response {
  const key = params.get('key')?.replace(/-avatar$/, '');
  const file = [...company.files.values()].find(({ name }) => keyOf(name) === key);
  if (!file) throw new Refusal('文件不存在');
  return reply(file);
}

export const fileEndpoints: Endpoint[] = [
  { path: picturePath, isOpen: true, answer: sendPicture },
  { path: ApiEndpoints.File.UploadImg, answer: keep },
  { path: ApiEndpoints.File.uploadAttachment, answer: keep },
  { path: ApiEndpoints.File.getAttachment, answer: send },
  { path: ApiEndpoints.File.getAttachmentOfThumbnail, answer: send },
  { path: ApiEndpoints.File.GetThumbnailFromImgTmp, answer: send },
  { path: ApiEndpoints.File.getAttachmentLastModifyTime, answer: (call) => find(call).modified },
];

/** Parameters beside the file name its user and its type, since clients may send it without their own headers. */
async function keep({ company, user, params, file }: Call): Promise<{ fileName: string }> {
  if (!file) throw new Refusal('没有收到文件');
  const isOwn = findStaff(company, params.get('userNo')?.trim() ?? null) === user;
  if (!isOwn || !params.get('mimeType')?.includes('/')) throw new Refusal('参数不合法');
  return { fileName: await keepFile(company, file) };
}

/** Stores a file under a name that is made here. A path in the sent name is never used. */
export async function keepFile(company: Company, file: File): Promise<string> {
  const name = `${newStamp(company)}_${lastSegment(file.name)}`;
  const bytes = new Uint8Array(await file.arrayBuffer());
  company.files.set(name, { name, type: file.type, bytes, modified: new Date().toISOString() });
  return name;
}

function send(call: Call): Response {
  return reply(find(call));
}

function reply({ name, type, bytes }: StoredFile): Response {
  const disposition = shownKinds.test(type) ? 'inline' : 'attachment';
  return new Response(bytes, {
    headers: {
      'Content-Type': type || 'application/octet-stream',
      'Content-Length': String(bytes.length),
      'Content-Disposition': `${disposition}; filename*=UTF-8''${encodeURIComponent(name.replace(/^\d{17}_/, ''))}`,
      'X-Content-Type-Options': 'nosniff',
    },
  });
}

/** Clients put folders of their own before the stored name, and a record's number without a "/" after it. */
function find({ company, params }: Call): StoredFile {
  const name = lastSegment(params.get('filePath') || params.get('fileName') || '');
  const [ownName] = /\d{17}_.*$/.exec(name) ?? [name];
  const file = company.files.get(ownName);
  if (!file) throw new Refusal('文件不存在');
  return file;
}

function lastSegment(path: string): string {
  return path.split(/[/\\]/).at(-1) ?? '';
}

/** 17 digits: the time down to the millisecond, a later one where that is taken. */
function newStamp(company: Company): string {
  const taken = new Set([...company.files.keys()].map((name) => name.slice(0, 17)));
  for (let time = Date.now(); ; time++) {
    const stamp = new Date(time).toISOString().replace(/\D/g, '');
    if (!taken.has(stamp)) return stamp;
  }
}
