/*
 * Keeps three unrelated settings together: whether notices are wanted, how much space the
 * downloads take, and the login. The switch changes at once and is put back if saving fails. The
 * size is read when the page opens and again after the folder was emptied, so the number follows
 * what is really there.
 */
import { Component, inject, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { FormRow } from '@app/components/form/form-row';
import { SwitchField } from '@app/components/form/switch-field';
import { PageHeader } from '@app/components/page/page-header';
import { AppConfig } from '@app/core/config/app-config';
import { SettingKeys } from '@app/core/config/setting-keys';
import { Settings } from '@app/core/config/settings';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Login } from '@app/core/session/login';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { Files } from '@app/phone/files';
import { Push } from '@app/phone/push';

const noticeKey = SettingKeys.NOTICE.ENABLED;

/** Switches notices, deletes downloaded files, and logs out. */
@Component({
  selector: 'page-setting-system',
  imports: [
    FormRow,
    PageHeader,
    SwitchField,
    IonButton,
    IonContent,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
  ],
  templateUrl: './setting-system.html',
})
export class SettingSystemPage implements OnInit {
  private readonly files = inject(Files);
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);
  private readonly push = inject(Push);
  private readonly settings = inject(Settings);
  private readonly toasts = inject(Toasts);
  protected readonly work = new Work();

  protected readonly noticeEnable = signal(false);
  /** In megabytes; empty where there is no download folder. */
  protected readonly localFileSize = signal('');

  ngOnInit(): void {
    // The switch stands at off until the stored setting has been read.
    void this.settings.get<boolean>(noticeKey).then((isOn) => this.noticeEnable.set(isOn));
    void this.setLocalFileSize();
  }

  /** When the server can't be told, the switch goes back. */
  protected async switchNotice(isOn: boolean): Promise<void> {
    // The signal has to follow the switch before anything can fail. If it kept its old value,
    // setting that value again below would be no change, and the switch wouldn't be drawn back.
    this.noticeEnable.set(isOn);
    if (!this.push.isPresent) return this.toasts.show('Web端无法进行通知设置');
    // The server comes first: if it can't be told, the setting isn't stored either, and the two
    // still agree.
    const saved = await this.work.run(async () => {
      await this.logins.setNotices(isOn);
      await this.settings.set(noticeKey, isOn);
    });
    if (!saved) this.noticeEnable.set(!isOn);
  }

  private async setLocalFileSize(): Promise<void> {
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    // A missing folder and a failed reading both give `undefined`, and then the number shown
    // before stays.
    const size = await folder?.size().catch(() => undefined);
    // 5,242,880 bytes are shown as 5.00. An empty folder gives a plain 0, while a few bytes give
    // 0.00.
    if (size !== undefined) this.localFileSize.set(size ? (size / 1024 / 1024).toFixed(2) : '0');
  }

  protected async clearLocalFile(): Promise<void> {
    const folder = await this.files.openDownloadFolder(AppConfig.get('download').path);
    if (!folder) return;
    // A failure becomes a message too, so the lines after it still run.
    const message = await folder.empty().then(
      () => '本地缓存文件清除成功',
      () => '本地缓存文件清除出错',
    );
    this.toasts.show(message);
    // Read again after a failure as well, because some files may have been deleted before it.
    await this.setLocalFileSize();
  }

  protected async logout(): Promise<void> {
    // The login page is opened only after logging out has finished. If that fails, the user stays
    // here.
    await this.logins.logout();
    await this.pages.setRoot('LoginPage');
  }
}
