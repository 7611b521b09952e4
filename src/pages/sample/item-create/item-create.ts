/*
 * Collects a picture, a name and a description in three signals and gives them to the opener as
 * one value. The picture is taken with the phone's camera and kept as a `data:` text, so the item
 * doesn't depend on the photo's file. Saving goes through the leave function, and leaving by
 * cancel goes through a guard that looks at the same signals.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { add, checkmark, close } from 'ionicons/icons';
import { TextField } from '@app/components/form/text-field';
import { PageHeader } from '@app/components/page/page-header';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { injectLeave } from '@app/core/navigation/page-opener';
import type { StarterItem } from '@app/core/sample/starter-items-provider';
import { Dialogs } from '@app/core/ui/dialogs';
import { FileChooser } from '@app/phone/file-chooser';
import { Files } from '@app/phone/files';
import { PhonePlatform } from '@app/phone/phone-platform';
import { explanationOf } from '@app/phone/plugin-failures';
import { toDataUrl } from './data-url';

/** Makes an item of the sample list, which no page opens, and hands it to that list. */
@Component({
  selector: 'page-item-create',
  imports: [IonButton, IonContent, IonIcon, PageHeader, TextField],
  templateUrl: './item-create.html',
  styleUrl: './item-create.scss',
})
export class ItemCreatePage {
  private readonly chooser = inject(FileChooser);
  private readonly dialogs = inject(Dialogs);
  private readonly files = inject(Files);
  private readonly platform = inject(PhonePlatform);
  /**
   * The opener receives what is passed as `value` here; the list page adds it when its modal
   * closes.
   */
  readonly leave = injectLeave<StarterItem>();
  protected readonly icons = { add, checkmark, close };

  protected readonly saysButtons = this.platform.name === 'ios';
  protected readonly profilePic = signal('');
  protected readonly name = signal('');
  protected readonly about = signal('');
  /**
   * A name is enough to save. The picture and the description may stay empty.
   */
  protected readonly isReadyToSave = computed(() => !!this.name());
  /**
   * Here one filled field out of the three counts as a change, so a lone picture is guarded
   * although it can't be saved yet.
   */
  protected readonly cancel = guardChanges(() => !!(this.name() || this.about() || this.profilePic()));

  protected async getPicture(): Promise<void> {
    try {
      const file = await this.chooser.getPicture('camera');
      // Without a chosen file the former picture stays.
      if (!file) return;
      // The phone's photos are far too large for the small picture, so they are scaled down.
      const size = this.platform.isNative ? 96 : undefined;
      // With 96, a photo of 4000 × 3000 is scaled by 0.024 to 96 × 72 and becomes a JPEG. Smaller
      // pictures aren't enlarged. Without a size the file is taken over unchanged.
      this.profilePic.set(await toDataUrl(this.files.addressOf(file.path), size));
    } catch (failure) {
      // Failures of the camera and of reading or scaling the file both end here. If there is no
      // explanation, the dialog has only its title.
      await this.dialogs.ask('Unable to take photo', explanationOf(failure) ?? '', '确定');
    }
  }

  protected async done(): Promise<void> {
    const [profilePic, name, about] = [this.profilePic(), this.name(), this.about()];
    if (this.isReadyToSave()) await this.leave({ value: { profilePic, name, about } });
  }
}
