import { Component, computed, inject, input } from '@angular/core';
import { PageOpener } from '@app/core/navigation/page-opener';
import { showPhoto } from './pick';

/**
 * Shows the pictures whose addresses a record holds, joined by ",". A tap opens one on the whole screen. A grey
 * placeholder stands for a picture that the picture service doesn't have yet.
 */
@Component({
  selector: 'photo-list',
  template: `
    <h2 class="section-title">照片</h2>
    @for (address of addresses(); track $index) {
      <button type="button" [attr.aria-label]="'照片' + ($index + 1)" (click)="open(address)">
        <img
          #picture
          [src]="address + '-avatar'"
          alt=""
          (load)="picture.hidden = false"
          (error)="picture.hidden = true"
        />
      </button>
    }
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(4, 1fr);
      gap: 10px;
      padding: 12px 16px;
    }

    h2 {
      grid-column: 1 / -1;
    }

    button {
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
export class PhotoList {
  private readonly pages = inject(PageOpener);
  readonly pics = input.required<string>();
  protected readonly addresses = computed(() => this.pics().split(','));

  protected open(address: string): void {
    void showPhoto(this.pages, { address });
  }
}
