import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { openFilter } from '@app/components/page/open-filter';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { GalleryChoices } from './choices';
import { GalleryFiles } from './files';
import { GalleryPickers } from './pickers';
import { GalleryPieces } from './pieces';
import { SampleFilter } from './sample-filter';
import { SampleForm } from './sample-form';
import { SamplePicker } from './sample-picker';

/** The shared components side by side, for looking at them and for browser tests. Not part of the built application. */
@Component({
  selector: 'app-gallery',
  imports: [
    GalleryChoices,
    GalleryFiles,
    GalleryPickers,
    GalleryPieces,
    IonButton,
    IonContent,
    IonHeader,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonTitle,
    IonToolbar,
  ],
  templateUrl: './gallery.html',
})
export class Gallery {
  private readonly api = inject(Api);
  private readonly pages = inject(PageOpener);

  protected readonly picked = signal('尚未选择');
  protected readonly conditions = signal({ level: 'H' });

  protected readonly answer = signal('尚未请求');

  /** Two requests at once, as pages send them. */
  protected async ask(): Promise<void> {
    this.api.presentLoading();
    const paths = [ApiEndpoints.Crm.Init, ApiEndpoints.Crm.BaseData];
    const replies = await Promise.all(
      paths.map((path) => this.api.get(path).catch(this.api.defaultCatchHandler)),
    );
    this.api.dismissLoading();
    this.answer.set(replies.every((reply) => reply?.data) ? '已回答' : '没有回答');
  }

  protected async pick(isFailing: boolean): Promise<void> {
    const choice = await this.pages.modal<string>(SamplePicker, { isFailing }).closed;
    this.picked.set(choice ?? '没有改变');
  }

  protected fillIn(): Promise<void> {
    return this.pages.push(SampleForm);
  }

  protected async filter(): Promise<void> {
    const changed = await openFilter<{ level: string }>(this.pages, SampleFilter, {
      value: this.conditions(),
    });
    if (changed) this.conditions.set(changed);
  }
}
