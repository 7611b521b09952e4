import { inject, Injectable } from '@angular/core';
import { getFileName, type FileUrlItem } from '@app/domain/files/file-kinds';
import { refusalInFile } from '@app/domain/files/refusal-in-file';
import { isStoredName, splitNames, toShownName } from '@app/domain/files/stored-names';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { ReplyEnvelope } from '@app/domain/server/reply-envelope';
import { buildQuery, generalFailure, refusalOf } from '@app/domain/server/wire';
import type { PhoneFile } from '@app/phone/file-chooser';
import { FileOpener } from '@app/phone/file-opener';
import { FileTransfer, type TransferProgress } from '@app/phone/file-transfer';
import { Files, type DownloadFolder } from '@app/phone/files';
import { AppConfig } from '../config/app-config';
import { Session } from '../session/session';
import { Api, speaksForItself } from './api';
import { fetchFile } from './transport';

/** Resolves with the name under which the server keeps the file. */
export type SendFile = (onProgress: TransferProgress) => Promise<string>;

const uploads = {
  image: ApiEndpoints.File.UploadImg,
  attachment: ApiEndpoints.File.uploadAttachment,
};

export interface DownloadResult {
  url: string;
  /** Full path of the file on the phone. */
  path: string;
  type: string | null;
}

/** The path of an uploaded file on the server. `name` may begin with a prefix, such as the record's number. */
export function getFilePath(name: string): string {
  return AppConfig.get('upload').prefix + name;
}

/** The columns in which records keep their numbers. */
const numberFields = ['contractNo', 'documentNo', 'document_no', 'contract_no', 'back_id'] as const;

/**
 * The files that a record names in one text. If the server hasn't put digits before a file's name, the record's number
 * stands there in its path.
 */
export function fileUrlsToList(
  names: string | null | undefined,
  record: Partial<Record<(typeof numberFields)[number], unknown>>,
): FileUrlItem[] {
  const number = String(numberFields.map((field) => record[field]).find((value) => value) ?? '');
  return splitNames(names).map((name) => {
    const fileName = toShownName(name);
    return { fileName, filePath: getFilePath(fileName === name ? number + name : name) };
  });
}

const thumbnailLife = 180_000;

/** Moves files between the phone and the dealership server. */
@Injectable({ providedIn: 'root' })
export class ServerFiles {
  private readonly api = inject(Api);
  private readonly session = inject(Session);
  private readonly transfer = inject(FileTransfer);
  private readonly files = inject(Files);
  private readonly opener = inject(FileOpener);
  private lastName = 0;

  /** Sent with the requests for thumbnails. Until it changes, the browser may answer them from its cache. */
  private fileTime = Date.now();

  /**
   * Gives a function that uploads the file. It can be called again after a failure, but fails once the current login
   * has ended.
   */
  prepareUpload(kind: keyof typeof uploads, file: PhoneFile): SendFile {
    const checkLogin = this.session.watchLogin();
    return async (onProgress) => {
      const mimeType =
        kind === 'image' ? 'image/jpg' : ((await typeOf(file.name)) ?? 'application/octet-stream');
      checkLogin();
      const upload = {
        url: this.baseUrl() + uploads[kind],
        file,
        mimeType,
        parameters: { userNo: this.session.user()?.userNo ?? '', mimeType },
        headers: await this.buildTransferHeaders(),
      };
      const { status, text } = await this.transfer.upload(upload, onProgress).finally(checkLogin);
      if (status !== 200) return Promise.reject(`上传文件出现错误：${status}`);
      const reply = JSON.parse(text || '{}') as ReplyEnvelope<{ fileName?: unknown }> | null;
      const fileName = reply?.data?.fileName;
      return isStoredName(fileName) ? fileName : Promise.reject(refusalOf(reply) ?? generalFailure);
    };
  }

  /**
   * Downloads a stored file to the phone. Rejects with null if that fails without a clear reason or is given up. A
   * browser keeps no files: it shows the file at once, and the result is null.
   */
  async download(
    filePath: string,
    fileName: string,
    onProgress?: TransferProgress,
    signal?: AbortSignal,
  ): Promise<DownloadResult | null> {
    const url = `${this.baseUrl()}${ApiEndpoints.File.getAttachment}?${buildQuery({ fileName, filePath })}`;
    return this.bring(url, fileName, onProgress, signal).catch((failure) =>
      Promise.reject(speaksForItself(failure) ? failure : null),
    );
  }

  /** Downloads what the server sends for an address. The caller encodes the values in the address. */
  async downloadByUrl(
    address: string,
    fileName: string,
    onProgress?: TransferProgress,
    signal?: AbortSignal,
  ): Promise<DownloadResult | null> {
    const result = await this.bring(`${this.baseUrl()}/${address}`, fileName, onProgress, signal);
    return result && { ...result, url: address };
  }

  private async bring(
    url: string,
    fileName: string,
    onProgress?: TransferProgress,
    signal?: AbortSignal,
  ): Promise<DownloadResult | null> {
    const checkLogin = this.session.watchLogin();
    const checkWanted = () => {
      signal?.throwIfAborted();
      checkLogin();
    };
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    const headers = await this.buildTransferHeaders();
    checkWanted();

    const save = async (folder: DownloadFolder) => {
      const path = await saveWhole(folder, this.newLocalName(fileName), async (path) => {
        await this.transfer.download(url, path, headers, onProgress).finally(checkWanted);
      });
      return { url, path, type: await typeOf(path) };
    };
    const show = async () => {
      const file = await fetchFile(url, { headers, credentials: 'include' }, 0).finally(checkWanted);
      checkContent(fileName, await file.slice(0, startLength).text());
      this.opener.show(file, await typeOf(fileName), fileName);
      return null;
    };
    const done = folder ? save(folder) : show();
    // A transfer can't be stopped. If the user gives it up, he doesn't wait for its end, and the file is dropped.
    return signal ? Promise.race([done, aborted(signal)]) : done;
  }

  /** The time and the file's extension, if it has one; two downloads of one moment get two names. */
  private newLocalName(fileName: string): string {
    this.lastName = Math.max(Date.now(), this.lastName + 1);
    return this.lastName + (/\.[a-z\d]{1,8}$/i.exec(fileName)?.[0] ?? '');
  }

  /**
   * A small picture of a stored file. It is fetched like this because an `img` with its address would send no login.
   */
  getThumbnail({ filePath, fileName }: FileUrlItem, signal?: AbortSignal): Promise<Blob> {
    if (Date.now() - this.fileTime >= thumbnailLife) this.fileTime = Date.now();
    const parameters = { filePath, fileName, uid: this.fileTime };
    return this.api.getFile(ApiEndpoints.File.getAttachmentOfThumbnail, parameters, signal);
  }

  /** A small picture of what was uploaded but not yet saved with a record. */
  getThumbnailOfUpload(fileName: string, signal?: AbortSignal): Promise<Blob> {
    const userNo = this.session.user()?.userNo;
    return this.api.getFile(ApiEndpoints.File.GetThumbnailFromImgTmp, { fileName, userNo }, signal);
  }

  /** Where a file that was downloaded earlier lies now, if it is still there. */
  async findDownloaded(path: string): Promise<string | undefined> {
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    if (!folder) return undefined;
    const name = getFileName(path);
    try {
      await folder.readStart(name, 1);
      return `${folder.address}/${name}`;
    } catch {
      return undefined;
    }
  }

  async getLocalDataDirectory(): Promise<string | null> {
    return (await this.files.openDownloadFolder(AppConfig.get('download').path))?.address ?? null;
  }

  private baseUrl(): string {
    const url = this.session.companyServer()?.serverUrl;
    if (!url) throw new Error(generalFailure);
    return url;
  }

  /** The transfer service itself sets the type of the body. */
  private async buildTransferHeaders(): Promise<Record<string, string>> {
    const headers = await this.api.buildHeadersObj(this.session.user());
    delete headers['Content-Type'];
    return headers;
  }
}

/** Saves a file under another name until it is complete, so that nobody opens half of it. */
async function saveWhole(
  folder: DownloadFolder,
  name: string,
  bring: (path: string) => Promise<void>,
): Promise<string> {
  const unfinished = `~${name}`;
  try {
    await bring(`${folder.address}/${unfinished}`);
    checkContent(name, await folder.readStart(unfinished, startLength));
    await folder.rename(unfinished, name);
    return `${folder.address}/${name}`;
  } catch (failure) {
    await folder.remove(unfinished).catch(() => undefined);
    throw failure;
  }
}

/** How much of a file is read to find out whether it is a refusal. No refusal is longer. */
const startLength = 4000;

function checkContent(fileName: string, start: string): void {
  const refusal = refusalInFile(fileName, start);
  if (refusal !== null) throw refusal;
}

function aborted(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
}

export async function typeOf(fileName: string): Promise<string | null> {
  const { default: mime } = await import('mime');
  return mime.getType(fileName);
}
