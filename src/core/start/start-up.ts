import { inject, Injectable } from '@angular/core';
import { chooseFirstPage } from '@app/domain/account/first-page';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Application } from '@app/phone/application';
import { CodeUpdate } from '@app/phone/code-update';
import { Push } from '@app/phone/push';
import { Screen } from '@app/phone/screen';
import { SystemBrowser } from '@app/phone/system-browser';
import { AppConfig } from '../config/app-config';
import { MapProvider } from '../map/map-provider';
import { BackKey } from '../navigation/back-key';
import type { PageReference } from '../navigation/page-inputs';
import { PageOpener } from '../navigation/page-opener';
import { dropSecondTaps } from '../navigation/second-taps';
import { findPageBySegment } from '../navigation/page-registry';
import { Api } from '../server/api';
import { Gateway } from '../server/gateway';
import { SysInfo } from '../server/sys-info';
import { Auth } from '../session/auth';
import { OwnUnit } from '../session/own-unit';
import { Session } from '../session/session';
import { CompanyRecords } from '../storage/company-records';
import { KeyValueStorage } from '../storage/key-value-storage';
import { Dialogs } from '../ui/dialogs';
import { Toasts } from '../ui/toasts';
import { keepWrongNumbers } from '../ui/wrong-number';

/** Set by the build: whether the shared components can be looked at under #/gallery. */
declare const HAS_GALLERY: boolean;

/** Brings the application from a cold start to its first usable page, and then does what could wait. */
@Injectable({ providedIn: 'root' })
export class StartUp {
  private readonly api = inject(Api);
  private readonly application = inject(Application);
  private readonly auth = inject(Auth);
  private readonly backKey = inject(BackKey);
  private readonly browser = inject(SystemBrowser);
  private readonly codeUpdate = inject(CodeUpdate);
  private readonly dialogs = inject(Dialogs);
  private readonly gateway = inject(Gateway);
  private readonly map = inject(MapProvider);
  private readonly pages = inject(PageOpener);
  private readonly push = inject(Push);
  private readonly screen = inject(Screen);
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);
  private readonly sysInfo = inject(SysInfo);
  private readonly toasts = inject(Toasts);
  private readonly unit = inject(OwnUnit);

  private readonly hasLogin = this.session.init().then(
    () => true,
    () => false,
  );

  constructor() {
    // Most starts open this page, so its code is loaded early.
    void this.pages.prepare('TabsPage');
  }

  async run(): Promise<void> {
    this.backKey.listen();
    dropSecondTaps();
    keepWrongNumbers(this.toasts);
    void this.screen.prepare();
    // Installed before the user can type anything, since new code restarts the application.
    await this.codeUpdate.install(() => this.toasts.show('安装更新中请稍后')).catch(() => undefined);
    const first = await this.choosePage();
    const shown = this.pages.setRoot(first);
    // The phone takes new code back if it isn't confirmed. In the background a page is never drawn, so there the code
    // counts as good once the page has loaded without a failure.
    Promise.all([this.pages.prepare(first), hidden()])
      .then(() => Promise.race([shown, undefined]))
      .then(() => this.codeUpdate.confirm())
      .catch(() => undefined);
    await shown;
    void this.screen.hideSplash();
    // The rest can wait until the page is drawn.
    await new Promise((resolve) => (window.requestIdleCallback ?? setTimeout)(resolve));
    void this.push.register();
    this.map.load();
    await Promise.all([this.refreshStoredData(), this.offerNewVersion(), this.keepCodeCurrent()]);
  }

  private async choosePage(): Promise<PageReference> {
    if (HAS_GALLERY && location.hash === '#/gallery') return (await import('@app/gallery/gallery')).Gallery;
    const hasLogin = await this.hasLogin;
    const asked = findPageBySegment(location.hash.replace(/^#\//, ''));
    if (hasLogin && asked) return asked;
    return chooseFirstPage({
      hasLogin,
      hasCompany: !!this.session.companyServer(),
      knownCompanies: (await this.auth.getAllCompanyServer()).length,
    });
  }

  /** Renews the server's data that is kept on the phone. If that fails, the old data stays. */
  private async refreshStoredData(): Promise<void> {
    await this.unit.complete();
    await this.api.whenQuiet();
    const company = this.session.companyServer();
    if (!this.session.user()) return;
    const storeInitData = async () => {
      const reply = (await this.api.get(ApiEndpoints.Contract.InitData)).content();
      if (company === this.session.companyServer())
        await this.storage.setItem(CompanyRecords.initData, reply);
    };
    await Promise.allSettled([this.sysInfo.getCustomerBaseData(), storeInitData()]);
  }

  private async offerNewVersion(): Promise<void> {
    const update = await this.gateway.checkUpdate();
    const address = update?.updateUrl;
    if (!address || !/^https?:\/\//.test(address)) return;
    const answer = await this.dialogs.ask('检测到新版本', '立即升级新版本吗？', '下次提醒', '立即更新');
    if (answer === '立即更新') await this.browser.open(address).catch(this.api.showFailure);
  }

  private async keepCodeCurrent(): Promise<void> {
    const fetch = () => this.codeUpdate.fetch(AppConfig.get('update').manifest).catch(() => undefined);
    await this.codeUpdate.confirm();
    await this.application.onResume(fetch);
    await fetch();
  }
}

/** Resolves as soon as the application is in the background. */
function hidden(): Promise<unknown> {
  return new Promise((resolve) => {
    if (document.hidden) resolve(undefined);
    else document.addEventListener('visibilitychange', resolve, { once: true });
  });
}
