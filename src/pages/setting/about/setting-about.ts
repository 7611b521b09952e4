/*
 * Gathers contact addresses, identifiers and versions into one list of entries and looks for an
 * update of the code. The fixed values come from the configuration; the others arrive one by one
 * in signals, and the list is computed again with each. Opening the page also fetches an update if
 * none is waiting, and installing it is left to the user.
 */
import { Component, computed, inject, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { PageHeader } from '@app/components/page/page-header';
import { AppConfig } from '@app/core/config/app-config';
import { Api } from '@app/core/server/api';
import { KeyValueStorage } from '@app/core/storage/key-value-storage';
import { Toasts } from '@app/core/ui/toasts';
import { Application } from '@app/phone/application';
import { Clipboard } from '@app/phone/clipboard';
import { CodeUpdate } from '@app/phone/code-update';
import { Push } from '@app/phone/push';

interface Entry {
  title: string;
  value: string;
  /** A tap opens this link. The values of entries without one are copied instead. */
  link?: string;
  /**
   * Set while there is no registration id. The value is then a message to the user, not an
   * identifier.
   */
  isFixed?: boolean;
}

/** Versions and identifiers of this installation, for whoever asks the user for them. */
@Component({
  selector: 'page-setting-about',
  imports: [PageHeader, IonButton, IonContent, IonItem, IonList],
  templateUrl: './setting-about.html',
  styleUrl: './setting-about.scss',
})
export class SettingAboutPage implements OnInit {
  private readonly api = inject(Api);
  private readonly application = inject(Application);
  private readonly clipboard = inject(Clipboard);
  private readonly codeUpdate = inject(CodeUpdate);
  private readonly push = inject(Push);
  private readonly storage = inject(KeyValueStorage);
  private readonly toasts = inject(Toasts);

  protected readonly name = AppConfig.get('name');
  protected readonly version = AppConfig.get('version');
  protected readonly isTest = AppConfig.get('debug');

  private readonly deviceId = signal('');
  private readonly nativeVersion = signal('');
  /**
   * Stays `null` until the version is known. While it is `null` or empty, its entry is left out of
   * the list.
   */
  private readonly codeVersion = signal<string | null>(null);
  protected readonly isUpdate = signal(false);

  /**
   * Entries whose signal hasn't been filled yet are already listed, with an empty value, so the
   * rows keep their order while the answers come in.
   */
  protected readonly entries = computed((): Entry[] => {
    const { email, website, wechat } = AppConfig.get('feedback');
    const registrationId = this.push.registrationId();
    const codeVersion = this.codeVersion();
    return [
      { title: '公司邮箱', value: email, link: `mailto:${email}` },
      { title: '官方网站', value: website, link: website },
      { title: '微信', value: wechat },
      { title: 'JPushID', value: registrationId || '无法开启推送', isFixed: !registrationId },
      { title: 'DeviceId', value: this.deviceId() },
      { title: '存储方式', value: this.storage.backendName() },
      { title: 'Native Version', value: this.nativeVersion() },
      ...(codeVersion ? [{ title: '更新时间', value: codeVersion }] : []),
    ];
  });

  async ngOnInit(): Promise<void> {
    // Neither this nor the version code is awaited, so a slow answer doesn't hold up the other
    // rows or the look for an update.
    void this.api.getToken().then((id) => this.deviceId.set(id));
    // A failure is shown in place of the version: its message, or the failure itself as text if it
    // has none.
    this.application.getVersionCode().then(
      (code) => this.nativeVersion.set(code),
      (failure) => this.nativeVersion.set(String((failure as Error).message ?? failure)),
    );
    this.codeVersion.set(await this.codeUpdate.getVersion());
    this.isUpdate.set(this.codeUpdate.isWaiting());
    // An update that is already waiting needs no download. A failed download is ignored, since the
    // page is useful without it. `isUpdate` isn't set again afterwards, so it tells what was
    // waiting when the page opened.
    if (!this.isUpdate())
      await this.codeUpdate.fetch(AppConfig.get('update').manifest).catch(() => undefined);
  }

  protected async copyText(text: string): Promise<void> {
    // Success and failure both become a message, so the user gets a toast in either case.
    const message = await this.clipboard.copy(text).then(
      () => '已复制到剪贴板',
      () => '复制失败',
    );
    await this.toasts.show(message);
  }

  protected onCheckForUpdate(): Promise<void> {
    // A failed installation is swallowed here and not reported to the user.
    return this.codeUpdate.install(() => this.toasts.show('安装更新中请稍后')).catch(() => undefined);
  }
}
