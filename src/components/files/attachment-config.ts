import { computed, linkedSignal, signal, untracked, type Signal } from '@angular/core';
import { joinNames, mergeNames, splitNames } from '@app/domain/files/stored-names';
import type { PhoneFile } from '@app/phone/file-chooser';
import { AttachmentItem, UploadStatus } from './attachment-item';

type Names = string | null | undefined;

export interface AttachmentSettings {
  includeImage?: boolean;
  includeAtt?: boolean;
  imageTitle?: string;
  attTitle?: string;
  displayImageTitle?: boolean;
  displayAttTitle?: boolean;
  edit?: boolean;
  prefix?: Names;
  imageUrls?: Names;
  attUrls?: Names;
}

interface KeptPicture {
  localFile: PhoneFile;
  /** Missing until the picture has been uploaded. */
  storedName?: string;
}

/**
 * The pictures and files of one record. A form passes this to the `attachment` component, and takes the stored names
 * from it when it saves. The form may change the signals at any time: whatever was picked on the phone stays.
 */
export class AttachmentConfig {
  /** Whether files can be added, deleted and uploaded again. */
  readonly edit = signal(false);
  /** The record's part of the path, which precedes each name. */
  readonly prefix = signal<Names>('');
  /** The names stored with the record, joined by ";". */
  readonly imageUrls = signal<Names>('');
  readonly attUrls = signal<Names>('');

  readonly IMAGES = itemsOf(this.imageUrls);
  readonly ATTS = itemsOf(this.attUrls);

  /** The state of all uploads together. Unless it is Success, a record saved now would lack a file. */
  readonly status = computed(() => {
    const all = [...this.IMAGES(), ...this.ATTS()].map((item) => item.status());
    return (
      [UploadStatus.Uploading, UploadStatus.Error].find((status) => all.includes(status)) ??
      UploadStatus.Success
    );
  });

  /** Whether the user is taking a picture or choosing a file. */
  readonly isChoosing = signal(false);

  /** Whether the user has added or removed a file, or is choosing one. */
  readonly isChanged = computed(() => {
    const differs = (items: readonly AttachmentItem[], stored: Names) =>
      items.length !== splitNames(stored).length || items.some((item) => item.localFile);
    return (
      this.isChoosing() || differs(this.IMAGES(), this.imageUrls()) || differs(this.ATTS(), this.attUrls())
    );
  });

  /** The pictures that the user has added, for `keepInHand`. */
  readonly added = Object.assign(
    () =>
      this.IMAGES()
        .filter(({ localFile }) => localFile)
        .map(({ localFile, fileName, status }) => ({
          localFile: localFile!,
          storedName: status() === UploadStatus.Success ? fileName() : undefined,
        })),
    { set: (pictures: readonly KeptPicture[]) => this.restore(pictures) },
  );
  /**
   * Pictures whose upload was cut off when the phone ended the application. The `attachment` component uploads them
   * again.
   */
  readonly interrupted = signal<readonly PhoneFile[] | undefined>(undefined);

  readonly settings: AttachmentSettings;
  private readonly sentImages: string[] = [];

  constructor(settings: AttachmentSettings) {
    this.settings = { imageTitle: '相册', displayImageTitle: true, displayAttTitle: true, ...settings };
    this.edit.set(!!settings.edit);
    this.prefix.set(settings.prefix);
    this.imageUrls.set(settings.imageUrls);
    this.attUrls.set(settings.attUrls);
  }

  private restore(pictures: readonly KeptPicture[]): void {
    const arrived = pictures.filter(({ storedName }) => storedName);
    const items = arrived.map(({ storedName, localFile }) => new AttachmentItem(storedName!, localFile));
    this.IMAGES.update((others) => [...others, ...items]);
    const missing = pictures.filter(({ storedName }) => !storedName);
    this.interrupted.set(missing.map(({ localFile }) => localFile));
  }

  /** Waits until all uploads have ended, also those that fail. */
  async ended(): Promise<void> {
    await Promise.all([...this.IMAGES(), ...this.ATTS()].map((item) => item.ended));
  }

  getImages(): { fileName: string }[] {
    return finished(this.IMAGES());
  }

  /** The names to store, merged with what a colleague has made of the record's pictures meanwhile. */
  mergeImages(stored: Names): string {
    const own = joinNames(this.getImages());
    // After a save without an answer, the record may hold pictures that were added here, not by a colleague.
    const arrived = splitNames(stored).filter((name) => this.sentImages.includes(name));
    this.sentImages.push(...splitNames(own));
    return mergeNames(stored, [this.imageUrls(), ...arrived].join(';'), own);
  }

  getAtts(): { fileName: string }[] {
    return finished(this.ATTS());
  }

  /**
   * Sets the record's files to exactly these. Files picked here are dropped: they are among the names, or have been
   * deleted.
   */
  replaceAtts(names: Names): void {
    this.attUrls.set(names);
    this.ATTS.set(splitNames(names).map((name) => new AttachmentItem(name)));
  }
}

/** The stored files, and after them those that were picked here, as long as they aren't among the stored ones. */
function itemsOf(stored: Signal<Names>) {
  return linkedSignal<Names, readonly AttachmentItem[]>({
    source: stored,
    computation: (text, previous) => {
      const names = splitNames(text);
      const isLeft = (item: AttachmentItem) => item.localFile && !names.includes(untracked(item.fileName));
      return [...names.map((name) => new AttachmentItem(name)), ...(previous?.value.filter(isLeft) ?? [])];
    },
  });
}

function finished(items: readonly AttachmentItem[]) {
  return items
    .filter((item) => item.status() === UploadStatus.Success)
    .map((item) => ({ fileName: item.fileName() }));
}
