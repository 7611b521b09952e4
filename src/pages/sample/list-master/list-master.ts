/*
 * Lists the sample items and connects them with two other pages: one makes an item and gives it
 * back, the other shows it. The items belong to the injected provider, so adding and deleting go
 * there and this class keeps no list of its own.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { add } from 'ionicons/icons';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';
import { StarterItemsProvider, type StarterItem } from '@app/core/sample/starter-items-provider';

/** A sample that no page opens: a small list whose items are made, opened and deleted. */
@Component({
  selector: 'page-list-master',
  imports: [
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
    PageHeader,
  ],
  templateUrl: './list-master.html',
  styleUrl: './list-master.scss',
})
export class ListMasterPage {
  private readonly items = inject(StarterItemsProvider);
  private readonly pages = inject(PageOpener);
  protected readonly plus = add;

  /**
   * The query runs once, when the page is created. Nothing here repeats it after an item was added
   * or deleted, so changes show through the object it returned.
   */
  protected readonly currentItems = this.items.query();

  protected async addItem(): Promise<void> {
    // Waits until the modal is gone. If the user cancelled, there is no item and nothing is added.
    const item = await this.pages.modal('ItemCreatePage').closed;
    if (item) this.items.add(item);
  }

  protected deleteItem(item: StarterItem): void {
    this.items.delete(item);
  }

  protected openItem(item: StarterItem): Promise<void> {
    return this.pages.push('ItemDetailPage', { item });
  }
}
