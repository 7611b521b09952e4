import { Component, computed, effect, inject, input, signal } from '@angular/core';
import { ServerFiles } from '@app/core/server/server-files';
import type { FileUrlItem } from '@app/domain/files/file-kinds';
import type { PhoneFile } from '@app/phone/file-chooser';
import { Files } from '@app/phone/files';

/** A small picture of a stored file, or of one that still lies on the phone. Until it has come, a quiet surface. */
@Component({
  selector: 'file-thumbnail',
  template: `
    @if (address(); as address) {
      <img [src]="address" [alt]="file().fileName" (error)="fail()" />
    }
  `,
  styles: `
    :host {
      display: block;
      aspect-ratio: 1;
      overflow: hidden;
      border-radius: 8px;
      background: var(--ion-color-light) url('/assets/imgs/file/image.svg') center / 40% no-repeat;
    }

    img {
      width: 100%;
      height: 100%;
      background: var(--ion-color-light);
      object-fit: cover;
    }
  `,
})
export class FileThumbnail {
  private readonly files = inject(Files);
  private readonly serverFiles = inject(ServerFiles);

  readonly file = input.required<FileUrlItem>();
  readonly localFile = input<PhoneFile>();

  /** Hosts may make the same file anew at each drawing, which is no reason to ask for its picture again. */
  private readonly wanted = computed(() => this.file(), {
    equal: (a, b) => a.filePath === b.filePath && a.fileName === b.fileName,
  });
  protected readonly address = signal<string | undefined>(undefined);
  /** The phone doesn't have its file any more. */
  private readonly isLost = signal(false);

  constructor() {
    effect((onCleanup) => {
      const file = this.wanted();
      const localFile = this.localFile();
      if (localFile && !this.isLost()) {
        this.address.set(this.files.addressOf(localFile.path));
        return;
      }
      let address: string | undefined;
      let isOutdated = false;
      const request = localFile
        ? this.serverFiles.getThumbnailOfUpload(file.fileName)
        : this.serverFiles.getThumbnail(file);
      request
        .then((picture) => {
          if (isOutdated) return;
          address = URL.createObjectURL(picture);
          this.address.set(address);
        })
        .catch(() => undefined);
      onCleanup(() => {
        isOutdated = true;
        this.address.set(undefined);
        if (address) URL.revokeObjectURL(address);
      });
    });
  }

  protected fail(): void {
    this.address.set(undefined);
    this.isLost.set(true);
  }
}
