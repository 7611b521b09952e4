import { inject, Injectable } from '@angular/core';
import { buildQuery, generalFailure, refusalOf } from '@app/domain/server/wire';
import { getFileName, type FileUrlItem } from '@app/domain/files/file-kinds';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import type { PhoneFile } from '@app/phone/file-chooser';
import { FileTransfer, type TransferProgress } from '@app/phone/file-transfer';
import { Files, type DownloadFolder } from '@app/phone/files';
import { SystemBrowser } from '@app/phone/system-browser';
import { AppConfig } from '../config/app-config';
import { Session } from '../session/session';
import { Api } from './api';

/** The upload reply. `data.fileName` is the name under which the server keeps the file. */
export interface UploadResult {
  data?: { fileName?: string };
}

export interface DownloadResult {
  url: string;
  /** Full path of the file on the phone. */
  path: string;
  type: string | null;
}

/** Where the server keeps an uploaded file. A record's own segment stands before the name. */
export function getFilePath(name: string): string {
  return AppConfig.get('upload').prefix + name;
}

const thumbnailLife = 180_000;

/** Moves files between the phone and the dealership server. */
@Injectable({ providedIn: 'root' })
export class ServerFiles {
  private readonly api = inject(Api);
  private readonly session = inject(Session);
  private readonly transfer = inject(FileTransfer);
  private readonly files = inject(Files);
  private readonly browser = inject(SystemBrowser);
  private lastName = 0;

  /** Goes into the requests for thumbnails: until it is renewed, the browser may answer them itself. */
  private fileTime = Date.now();

  uploadImg(file: PhoneFile, onProgress?: TransferProgress): Promise<UploadResult> {
    return this.upload(ApiEndpoints.File.UploadImg, file, 'image/jpg', onProgress);
  }

  async uploadAttachment(file: PhoneFile, onProgress?: TransferProgress): Promise<UploadResult> {
    const mimeType = (await typeOf(file.name)) ?? 'application/octet-stream';
    return this.upload(ApiEndpoints.File.uploadAttachment, file, mimeType, onProgress);
  }

  private async upload(
    endpoint: string,
    file: PhoneFile,
    mimeType: string,
    onProgress?: TransferProgress,
  ): Promise<UploadResult> {
    const { status, text } = await this.transfer.upload(
      {
        url: this.baseUrl() + endpoint,
        file,
        mimeType,
        parameters: { userNo: this.session.user()?.userNo ?? '', mimeType },
        headers: await this.buildTransferHeaders(),
      },
      onProgress,
    );
    if (status !== 200) return Promise.reject(`上传文件出现错误：${status}`);
    return text ? (JSON.parse(text) as UploadResult) : {};
  }

  /**
   * Brings a stored file to the phone; rejects with null when that fails or is given up. A browser opens the file in a
   * window of its own: then there is no result.
   */
  async download(
    filePath: string,
    fileName: string,
    onProgress?: TransferProgress,
    signal?: AbortSignal,
  ): Promise<DownloadResult | null> {
    const url = `${this.baseUrl()}${ApiEndpoints.File.getAttachment}?${buildQuery({ fileName, filePath })}`;
    return this.save(url, fileName, onProgress, signal).catch(() => Promise.reject(null));
  }

  /** Brings whatever an address of the server answers with. The caller encodes the values in it. */
  async downloadByUrl(
    address: string,
    fileName: string,
    onProgress?: TransferProgress,
    signal?: AbortSignal,
  ): Promise<DownloadResult | null> {
    const result = await this.save(`${this.baseUrl()}/${address}`, fileName, onProgress, signal);
    return result && { ...result, url: address };
  }

  private async save(
    url: string,
    fileName: string,
    onProgress?: TransferProgress,
    signal?: AbortSignal,
  ): Promise<DownloadResult | null> {
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    if (!folder) {
      await this.browser.open(url);
      return null;
    }
    const name = this.newLocalName(fileName);
    // Until it is whole, the file bears another name, so that nobody opens half of it.
    const unfinished = `~${name}`;
    const headers = await this.buildTransferHeaders();
    signal?.throwIfAborted();
    const saved = this.transfer
      .download(url, `${folder.address}/${unfinished}`, headers, onProgress)
      .then(async () => {
        signal?.throwIfAborted();
        await rejectRefusal(folder, unfinished);
        await folder.rename(unfinished, name);
      })
      .catch(async (failure) => {
        await folder.remove(unfinished).catch(() => undefined);
        throw failure;
      });
    // The phone can't stop a transfer: who gives it up doesn't wait, and what still comes is dropped.
    await (signal ? Promise.race([saved, aborted(signal)]) : saved);
    return { url, path: `${folder.address}/${name}`, type: await typeOf(name) };
  }

  /** The time and the file's extension; two downloads of one moment get two names. */
  private newLocalName(fileName: string): string {
    const extension = fileName.slice(fileName.lastIndexOf('.') + 1).replaceAll('/', '');
    this.lastName = Math.max(Date.now(), this.lastName + 1);
    return `${this.lastName}.${extension}`;
  }

  /** A small picture of a stored file. A plain image address would carry no login. */
  getThumbnail({ filePath, fileName }: FileUrlItem): Promise<Blob> {
    if (Date.now() - this.fileTime >= thumbnailLife) this.fileTime = Date.now();
    return this.api.getFile(ApiEndpoints.File.getAttachmentOfThumbnail, {
      filePath,
      fileName,
      uid: this.fileTime,
    });
  }

  /** A small picture of what was uploaded but not yet saved with a record. */
  getThumbnailOfUpload(fileName: string): Promise<Blob> {
    const userNo = this.session.user()?.userNo;
    return this.api.getFile(ApiEndpoints.File.GetThumbnailFromImgTmp, { fileName, userNo });
  }

  /** Where a file that was downloaded earlier lies now, if it is still there. */
  async findDownloaded(path: string): Promise<string | undefined> {
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    const name = getFileName(path);
    return folder && (await folder.has(name)) ? `${folder.address}/${name}` : undefined;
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

/** A server refuses a file as it refuses any request: with a short reply that says why. */
async function rejectRefusal(folder: DownloadFolder, file: string): Promise<void> {
  const text = await folder.readShortText(file, 4000);
  if (!text?.trimStart().startsWith('{')) return;
  let refusal: string | null = null;
  try {
    refusal = refusalOf(JSON.parse(text));
  } catch {
    // A file that merely looks like a reply.
  }
  if (refusal) throw refusal;
}

function aborted(signal: AbortSignal): Promise<never> {
  return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
}

export async function typeOf(fileName: string): Promise<string | null> {
  const { default: mime } = await import('mime');
  return mime.getType(fileName);
}
