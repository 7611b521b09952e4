import { signal, type WritableSignal } from '@angular/core';
import type { SendFile } from '@app/core/server/server-files';
import type { PhoneFile } from '@app/phone/file-chooser';

export enum UploadStatus {
  Error = -1,
  Uploading = 0,
  Success = 1,
}

/** One picture or file of a record: stored with it, or picked on this phone and on its way to the server. */
export class AttachmentItem {
  /** The name under which the server keeps it; until it does, the phone's name for it. */
  readonly fileName: WritableSignal<string>;
  readonly status = signal(UploadStatus.Success);
  /** From 0 to 1. */
  readonly uploaded = signal(0);
  /** Until the last upload has ended, well or not. */
  ended: Promise<unknown> = Promise.resolve();

  constructor(
    fileName: string,
    readonly localFile?: PhoneFile,
    private readonly send?: SendFile,
  ) {
    this.fileName = signal(fileName);
  }

  /** Also for trying again. */
  async upload(): Promise<void> {
    if (!this.send || this.status() === UploadStatus.Uploading) return;
    this.uploaded.set(0);
    this.status.set(UploadStatus.Uploading);
    const sending = this.send((fraction) => this.uploaded.set(fraction));
    this.ended = sending.catch(() => undefined);
    try {
      this.fileName.set(await sending);
      this.status.set(UploadStatus.Success);
    } catch (failure) {
      this.status.set(UploadStatus.Error);
      throw failure;
    }
  }
}
