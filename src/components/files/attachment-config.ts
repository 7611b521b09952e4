import { signal, type WritableSignal } from '@angular/core';
import type { PhoneFile } from '@app/phone/file-chooser';

/** One picture or file of a record. */
export interface AttachmentItem {
  /** Only what was picked on this phone has a key and a local file. */
  key?: string;
  localFile?: PhoneFile;
  /** The name under which the server keeps it; until it does, the phone's name for it. */
  fileName: string;
  /** From 0 to 1. */
  uploaded?: WritableSignal<number>;
  /** Stays set after a failure, which leaves the item unfinished. */
  uploading?: boolean;
  uploadError?: boolean;
}

/** What a form gives the uploader, and where it finds the stored names afterwards. */
export class AttachmentConfig {
  /** Offers to add, to delete and to try again. */
  edit = false;
  includeImage = false;
  includeAtt = false;
  imageTitle = '相册';
  displayImageTitle = true;
  attTitle = '附件';
  displayAttTitle = true;
  /** Stored names, joined by ";". */
  imageUrls?: string;
  attUrls?: string;
  /** The record's own segment, which stands before each name. */
  prefix = '';

  readonly IMAGES = signal<readonly AttachmentItem[]>([]);
  readonly ATTS = signal<readonly AttachmentItem[]>([]);

  constructor(settings: Partial<AttachmentConfig> = {}) {
    Object.assign(this, settings);
  }

  /** Called whenever an upload starts or ends and when an item goes; true while nothing is unfinished. */
  onUploaded(_isComplete: boolean): void {
    // For the form.
  }

  getImages(): { fileName: string }[] {
    return finished(this.IMAGES());
  }

  getAtts(): { fileName: string }[] {
    return finished(this.ATTS());
  }
}

function finished(items: readonly AttachmentItem[]) {
  return items.filter((item) => !item.uploading && !item.uploadError).map(({ fileName }) => ({ fileName }));
}
