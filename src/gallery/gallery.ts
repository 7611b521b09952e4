/*
 * Puts the sample sections on one page and adds buttons for what needs a server or another page:
 * requests, a modal picker, a pushed form and a filter. Each of the results shown is kept in a
 * signal that starts with a placeholder or a sample condition and is replaced when the awaited
 * call returns. Requests go through the page's own Work, while everything that opens goes through
 * the shared PageOpener.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { PageHeader } from '@app/components/page/page-header';
import { openFilter } from '@app/components/page/open-filter';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Work } from '@app/core/ui/work';
import { GalleryCharts } from './charts';
import { GalleryChoices } from './choices';
import { GalleryFiles } from './files';
import { PageOpenings } from './page-openings';
import { GalleryPickers } from './pickers';
import { GalleryPieces } from './pieces';
import { SampleFilter, type SampleConditions } from './sample-filter';
import { SampleForm } from './sample-form';
import { SamplePicker } from './sample-picker';

/** The shared components side by side, for looking at them and for browser tests. Not part of the built application. */
@Component({
  selector: 'app-gallery',
  imports: [
    PageHeader,
    GalleryCharts,
    GalleryChoices,
    GalleryFiles,
    GalleryPickers,
    GalleryPieces,
    IonButton,
    IonContent,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
  ],
  templateUrl: './gallery.html',
})
export class Gallery {
  private readonly api = inject(Api);
  private readonly pages = inject(PageOpener);

  protected readonly picked = signal('尚未选择');
  protected readonly conditions = signal<SampleConditions>({ level: ['H级'] });

  protected readonly answer = signal('尚未请求');

  private readonly work = new Work();

  /** Two requests at once, as pages send them. */
  protected async ask(): Promise<void> {
    const paths = [ApiEndpoints.Crm.Init, ApiEndpoints.Crm.BaseData];
    // Promise.all settles as one, so a single failed request fails the pair. An array of replies
    // is truthy even when the replies themselves are empty, so only a missing array leads to the
    // text for no answer.
    const replies = await this.work.ask(() => Promise.all(paths.map((path) => this.api.get(path))));
    this.answer.set(replies ? '已回答' : '没有回答');
  }

  protected async pick(isFailing: boolean): Promise<void> {
    // Only null or undefined counts as no change; an empty string returned by the picker would be
    // shown as it is.
    this.picked.set((await this.pages.modal(SamplePicker, { isFailing }).closed) ?? '没有改变');
  }

  protected fillIn(): Promise<void> {
    return this.pages.push(SampleForm);
  }

  protected openPages(): Promise<void> {
    return this.pages.push(PageOpenings);
  }

  protected async filter(): Promise<void> {
    // The current conditions are handed over on each opening, so a second filtering builds on the
    // first. A falsy result leaves them untouched.
    const changed = await openFilter(this.pages, SampleFilter, this.conditions());
    if (changed) this.conditions.set(changed);
  }
}
