/*
 * Shows the logged-in user, links to the settings pages and handles a new profile picture. A
 * chosen file is uploaded first, and the result of that is then saved as the user's avatar. The
 * upload token is held apart from this, and is retried whenever the page is entered.
 */
import { Component, computed, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { PageHeader } from '@app/components/page/page-header';
import { AutoAvatarComponent } from '@app/components/staff/auto-avatar';
import { PageOpener } from '@app/core/navigation/page-opener';
import type { PageName } from '@app/core/navigation/page-registry';
import { AvatarStorage } from '@app/core/server/avatar-storage';
import { Latest } from '@app/core/server/latest';
import { Session } from '@app/core/session/session';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';

/** Who is logged in, and the way to the personal pages. A tap on the user's picture lets him choose a new one. */
@Component({
  selector: 'page-tab-me',
  imports: [PageHeader, AutoAvatarComponent, IonContent, IonItem, IonLabel, IonList],
  templateUrl: './tab-me.html',
  styleUrl: './tab-me.scss',
  host: { '(tabViewDidEnter)': 'ionViewWillEnter()' },
})
export class TabMePage {
  private readonly avatars = inject(AvatarStorage);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();

  /**
   * Undefined while nobody is logged in, and it follows the session by itself.
   */
  protected readonly user = computed(() => this.session.user()?.extend);
  protected readonly uploadToken = new Latest(() => this.avatars.getToken());
  /**
   * Two levels, so that the links form groups: the outer array holds the groups, the inner ones
   * their links.
   */
  protected readonly links: { title: string; page: PageName }[][] = [
    [
      { title: '系统设置', page: 'SettingSystemPage' },
      { title: '个性化', page: 'SettingCustomerPage' },
    ],
    [
      { title: '问题反馈', page: 'SettingFeedbackPage' },
      { title: '关于', page: 'SettingAboutPage' },
    ],
  ];

  /**
   * Runs as Ionic's hook and also on `tabViewDidEnter`, bound in the host above.
   */
  ionViewWillEnter(): void {
    this.uploadToken.retry();
  }

  protected async upload(input: HTMLInputElement): Promise<void> {
    // Must be read before the field is emptied, because that clears its files too.
    const picture = input.files?.[0];
    // Without this, choosing the same file again would go unnoticed.
    input.value = '';
    // No file was chosen, for example because the dialog was cancelled.
    if (!picture) return;
    const uploaded = await this.work.ask(() => this.avatars.addOwn(picture));
    if (!uploaded) return;
    // Needs the result of the upload, so the steps can't run side by side. The success message
    // appears only after both have succeeded.
    const saved = await this.work.run(() => this.avatars.update(uploaded.result));
    if (saved) this.toasts.show('头像上传成功', 2000);
  }

  protected goPage(page: PageName): Promise<void> {
    return this.pages.pushOnRoot(page);
  }
}
