import { inject, Injectable } from '@angular/core';
import { buildQuery } from '@app/domain/server/wire';
import type { PhoneFile } from './file-chooser';
import { PhonePlatform } from './phone-platform';

export type TransferProgress = (fractionDone: number) => void;

const oneTransferOnly = { Connection: 'close' };

/** Android begins to wait for the answer once the phone has buffered the file, while a slow line still carries it. */
const answerTime = 10 * 60_000;

export interface Upload {
  url: string;
  file: PhoneFile;
  mimeType: string;
  parameters: Record<string, string>;
  headers: Record<string, string>;
}

/** Carries whole files between the phone and a server. */
@Injectable({ providedIn: 'root' })
export class FileTransfer {
  private readonly platform = inject(PhonePlatform);
  private count = 0;

  /** Resolves with whatever the server answered, refusals too. */
  upload(upload: Upload, onProgress?: TransferProgress): Promise<{ status: number; text: string }> {
    return this.platform.isNative
      ? this.uploadFromPhone(upload, onProgress)
      : uploadFromBrowser(upload, onProgress);
  }

  private async uploadFromPhone(upload: Upload, onProgress?: TransferProgress) {
    const { FileTransfer } = await import('@capacitor/file-transfer');
    // The phone's service sends a form with nothing but the file, so the parameters stand in the address.
    const address = `${upload.url}?${buildQuery(upload.parameters)}`;
    return this.withProgress(address, onProgress, async (url) => {
      try {
        const { responseCode, response } = await FileTransfer.uploadFile({
          url,
          path: upload.file.path,
          fileKey: upload.file.path,
          mimeType: upload.mimeType,
          headers: { ...upload.headers, ...oneTransferOnly },
          chunkedMode: false,
          readTimeout: answerTime,
          progress: !!onProgress,
        });
        return { status: Number(responseCode), text: response ?? '' };
      } catch (failure) {
        return refusalAsReply(failure as Parameters<typeof refusalAsReply>[0]);
      }
    });
  }

  async download(
    url: string,
    path: string,
    headers: Record<string, string>,
    onProgress?: TransferProgress,
  ): Promise<void> {
    const { FileTransfer } = await import('@capacitor/file-transfer');
    await this.withProgress(url, onProgress, (url) =>
      FileTransfer.downloadFile({
        url,
        path,
        headers: { ...headers, ...oneTransferOnly },
        progress: !!onProgress,
      }),
    );
  }

  /** The phone reports the progress of all transfers together, by address: a fragment tells equal addresses apart. */
  private async withProgress<T>(
    address: string,
    onProgress: TransferProgress | undefined,
    run: (url: string) => Promise<T>,
  ): Promise<T> {
    if (!onProgress) return run(address);
    const { FileTransfer } = await import('@capacitor/file-transfer');
    const url = `${address}#${++this.count}`;
    const listener = await FileTransfer.addListener('progress', (status) => {
      if (status.url === url && status.lengthComputable) onProgress(status.bytes / status.contentLength);
    });
    try {
      return await run(url);
    } finally {
      await listener.remove();
    }
  }
}

/** The phone's service fails on an error status. This turns the failure back into the server's reply. */
function refusalAsReply(failure: { data?: { httpStatus?: number; body?: string } }) {
  const { httpStatus, body } = failure.data ?? {};
  if (!httpStatus) throw failure;
  return { status: httpStatus, text: body ?? '' };
}

/** Uses XMLHttpRequest, since `fetch` doesn't report the progress of an upload. */
async function uploadFromBrowser(upload: Upload, onProgress?: TransferProgress) {
  const file = await (await fetch(upload.file.path)).blob();
  const form = new FormData();
  for (const [name, value] of Object.entries(upload.parameters)) form.append(name, value);
  form.append('file', file, upload.file.name);
  return new Promise<{ status: number; text: string }>((resolve, reject) => {
    const request = new XMLHttpRequest();
    request.open('POST', upload.url);
    request.withCredentials = true;
    for (const [name, value] of Object.entries(upload.headers)) request.setRequestHeader(name, value);
    request.upload.onprogress = (event) => {
      if (event.lengthComputable) onProgress?.(event.loaded / event.total);
    };
    request.onload = () => resolve({ status: request.status, text: request.responseText });
    request.onerror = () => reject(new TypeError('The upload was cut off'));
    request.send(form);
  });
}
