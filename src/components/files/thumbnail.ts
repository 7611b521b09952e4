import { Component, computed, effect, inject, input, linkedSignal, signal } from '@angular/core';
import { ServerFiles } from '@app/core/server/server-files';
import { injectIsSeen } from '@app/core/ui/sight';
import type { FileUrlItem } from '@app/domain/files/file-kinds';
import type { PhoneFile } from '@app/phone/file-chooser';
import { Files } from '@app/phone/files';

/**
 * A small picture of a stored file, or of a file that is still on the phone. Until it has loaded, there is a grey
 * placeholder.
 */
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

  /** Pages may pass a new object for the same file each time they are drawn. Its picture isn't requested again then. */
  private readonly wanted = computed(() => this.file(), {
    equal: (a, b) => a.filePath === b.filePath && a.fileName === b.fileName,
  });
  /** Whether the phone has deleted the local file. */
  private readonly isLost = signal(false);
  private readonly localAddress = computed(() => {
    const file = this.localFile();
    return file && !this.isLost() ? this.files.addressOf(file.path) : undefined;
  });
  /** The server's thumbnail, once it has loaded. */
  private readonly picture = linkedSignal<FileUrlItem, Blob | undefined>({
    source: this.wanted,
    computation: () => undefined,
  });
  protected readonly address = signal<string | undefined>(undefined);

  constructor() {
    const isSeen = injectIsSeen();
    // Only visible pictures are requested, since the others would delay the requests that come next.
    effect((onCleanup) => {
      if (!isSeen() || this.localAddress() || this.picture()) return;
      const abort = new AbortController();
      onCleanup(() => abort.abort());
      const request = this.localFile()
        ? this.serverFiles.getThumbnailOfUpload(this.wanted().fileName, abort.signal)
        : this.serverFiles.getThumbnail(this.wanted(), abort.signal);
      request
        .then((picture) => {
          if (!abort.signal.aborted) this.picture.set(picture);
        })
        .catch(() => undefined);
    });
    effect((onCleanup) => {
      const picture = this.picture();
      const address = picture && URL.createObjectURL(picture);
      this.address.set(this.localAddress() ?? address);
      onCleanup(() => address && URL.revokeObjectURL(address));
    });
  }

  protected fail(): void {
    this.address.set(undefined);
    this.isLost.set(true);
  }
}
