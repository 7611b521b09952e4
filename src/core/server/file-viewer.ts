import { inject, Injectable, signal } from '@angular/core';
import { getFileName } from '@app/domain/files/file-kinds';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { FileOpener } from '@app/phone/file-opener';
import type { TransferProgress } from '@app/phone/file-transfer';
import { KeyValueStorage } from '../storage/key-value-storage';
import type { Work } from '../ui/work';
import { Api, concernsLogin, speaksForItself } from './api';
import { getFilePath, ServerFiles, typeOf, type DownloadResult } from './server-files';

export interface FileReference {
  fileName: string;
  /** The file's path on the server. Without it, the file lies where uploads are kept. */
  path?: string;
  /** A copy on the phone, which is opened as it is. */
  localUrl?: string;
}

/** The phone's copy of a server's file. The record is stored under the file's path on the server. */
interface FileCacheRecord {
  path?: string;
  lastModifyTime?: unknown;
}

/**
 * Opens the dealership server's files with the phone's own applications, and keeps their copies while they are current.
 */
@Injectable({ providedIn: 'root' })
export class FileViewer {
  private readonly api = inject(Api);
  private readonly serverFiles = inject(ServerFiles);
  private readonly storage = inject(KeyValueStorage);
  private readonly opener = inject(FileOpener);

  /**
   * Nothing opens if the user gives up waiting or leaves the page that `work` belongs to. If the server can't tell how
   * old its file is, `needsCheck` makes that a failure. Without it, the file is downloaded again.
   */
  async openFile(work: Work, file: FileReference | undefined, { needsCheck = true } = {}): Promise<void> {
    if (!file?.fileName) return this.api.defaultCatchHandler('参数不合法');
    const { fileName, localUrl, path = getFilePath(fileName) } = file;
    if (localUrl) return this.show(localUrl, fileName);

    const copy = await this.storage.getItem<FileCacheRecord>(path).catch((): FileCacheRecord => ({}));
    const check = await work.ask((signal) =>
      this.getLastModifyTime(path).catch((failure) => {
        if (needsCheck || signal.aborted || concernsLogin(failure)) throw failure;
        this.api.showFailure(failure);
      }),
    );
    if (!check) return;
    const lastModifyTime = check.result;
    const isCurrent = lastModifyTime !== undefined && lastModifyTime === copy.lastModifyTime;
    const kept = isCurrent && copy.path && (await this.serverFiles.findDownloaded(copy.path));
    if (kept) return this.show(kept);
    await this.openDownload(work, async (onProgress, signal) => {
      const result = await this.serverFiles.download(path, getFileName(path), onProgress, signal);
      // If the phone is too full to store the record, the file is still shown, and downloaded again the next time.
      const record = { path: result?.path, lastModifyTime };
      if (result) await this.storage.setItem(path, record).catch(() => undefined);
      return result;
    });
  }

  /** Downloads and opens a file. Meanwhile an indicator shows the progress, and a tap on it gives the download up. */
  async openDownload(
    work: Work,
    download: (onProgress: TransferProgress, signal: AbortSignal) => Promise<DownloadResult | null>,
  ): Promise<void> {
    const text = signal('正在下载，请稍候...');
    const onProgress: TransferProgress = (fraction) =>
      text.set(fraction < 1 ? `正在下载(${Math.floor(fraction * 100)}%)` : '下载完成');
    const bring = (wait: AbortSignal) =>
      download(onProgress, wait).catch((failure) =>
        Promise.reject(speaksForItself(failure) ? failure : '下载错误'),
      );
    const answer = await work.ask(bring, text, '文件已终止下载');
    if (answer?.result) await this.show(answer.result.path);
  }

  private async show(path: string, fileName = path): Promise<void> {
    try {
      await this.opener.open(path, await typeOf(fileName), fileName);
    } catch {
      await this.api.defaultCatchHandler('没有任何与此类型文件关联的应用');
    }
  }

  private async getLastModifyTime(filePath: string): Promise<unknown> {
    const { data } = await this.api.get(ApiEndpoints.File.getAttachmentLastModifyTime, { filePath });
    return data || Promise.reject('校验附件最后更新时间出错');
  }
}
