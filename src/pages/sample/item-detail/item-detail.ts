/*
 * Shows one item's name, picture and description, taken from a single input that the opener fills.
 * The banner keeps its height when the item has no picture, so the texts below don't move.
 */
import { Component, inject, input } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { PageHeader } from '@app/components/page/page-header';
import { StarterItemsProvider, type StarterItem } from '@app/core/sample/starter-items-provider';

/** An item of the sample list, which no page opens. */
@Component({
  selector: 'page-item-detail',
  imports: [IonContent, PageHeader],
  template: `
    <page-header [title]="item().name" />
    <ion-content>
      <div class="banner">
        @if (item().profilePic; as picture) {
          <img [src]="picture" alt="" />
        }
      </div>
      <h2>{{ item().name }}</h2>
      <p>{{ item().about }}</p>
    </ion-content>
  `,
  styles: `
    .banner {
      height: 250px;
      background: var(--ion-color-light);
    }

    img {
      width: 100%;
      height: 100%;
      object-fit: cover;
    }

    h2,
    p {
      margin: 16px;
      overflow-wrap: anywhere;
    }
  `,
})
export class ItemDetailPage {
  /**
   * A field initializer runs in Angular's injection context, so `inject` is allowed here. The
   * default item is shown when the opener passes none.
   */
  readonly item = input<StarterItem>(inject(StarterItemsProvider).defaultItem);
}
