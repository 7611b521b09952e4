import { Component, DestroyRef, effect, inject, input, signal } from '@angular/core';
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

  protected readonly address = signal<string | undefined>(undefined);
  /** The phone doesn't have its file any more. */
  private readonly isLost = signal(false);
  private release?: () => void;

  constructor() {
    effect(() => {
      const file = this.file();
      const localFile = this.localFile();
      if (!localFile) void this.load(this.serverFiles.getThumbnail(file));
      else if (this.isLost()) void this.load(this.serverFiles.getThumbnailOfUpload(file.fileName));
      else this.address.set(this.files.addressOf(localFile.path));
    });
    inject(DestroyRef).onDestroy(() => this.release?.());
  }

  protected fail(): void {
    this.address.set(undefined);
    this.isLost.set(true);
  }

  private async load(request: Promise<Blob>): Promise<void> {
    const picture = await request.catch(() => undefined);
    this.release?.();
    const address = picture && URL.createObjectURL(picture);
    this.release = () => address && URL.revokeObjectURL(address);
    this.address.set(address);
  }
}
