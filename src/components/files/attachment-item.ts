import { signal, type WritableSignal } from '@angular/core';
import type { SendFile } from '@app/core/server/server-files';
import type { PhoneFile } from '@app/phone/file-chooser';

export enum UploadStatus {
  Error = -1,
  Uploading = 0,
  Success = 1,
}

/** One picture or file of a record, either stored on the server or picked on this phone and being uploaded. */
export class AttachmentItem {
  /** The name under which the server stores the file. Until the upload has ended, the phone's name for it. */
  readonly fileName: WritableSignal<string>;
  readonly status = signal(UploadStatus.Success);
  /** From 0 to 1. */
  readonly uploaded = signal(0);
  /** Resolves when the last upload has ended, even if it failed. */
  ended: Promise<unknown> = Promise.resolve();

  constructor(
    fileName: string,
    readonly localFile?: PhoneFile,
    private readonly send?: SendFile,
  ) {
    this.fileName = signal(fileName);
  }

  /** Also repeats a failed upload. */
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
