import { Component, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BackButton } from '@app/components/page/back-button';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Login } from '@app/core/session/login';
import { RememberedLogins } from '@app/core/session/remembered-logins';
import { Session } from '@app/core/session/session';
import { CompanyRecords } from '@app/core/storage/company-records';
import { KeyValueStorage } from '@app/core/storage/key-value-storage';
import type { Account } from '@app/domain/account/login-user';
import { chooseUnit, unitOptionsOf, type UnitOption, type UserUnits } from '@app/domain/account/login-units';
import { isSameCompany, type CompanyServer } from '@app/domain/company/company-server';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Screen } from '@app/phone/screen';

const unitQueryDelay = 2000;

/** The units of one user number, and the station with which that user's new contracts begin. */
interface OfferedUnits {
  userNo: string;
  options: UnitOption[];
  defaultStationId?: string;
}

@Component({
  selector: 'page-login',
  imports: [
    BackButton,
    FormsModule,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonInput,
    IonItem,
    IonList,
    IonSelect,
    IonSelectOption,
    IonSpinner,
    IonToggle,
    IonToolbar,
  ],
  templateUrl: './login.html',
  styleUrl: './login.scss',
})
export class LoginPage {
  private readonly api = inject(Api);
  private readonly leave = injectLeave();
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);
  private readonly rememberedLogins = inject(RememberedLogins);
  private readonly screen = inject(Screen);
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);

  /** Whether the user's work lies beneath and waits: the login had expired. */
  readonly resume = input(false);

  protected readonly company = signal<CompanyServer | null>(null);
  protected readonly account = signal(emptyAccount());
  protected readonly isKeepPassword = signal(false);
  protected readonly units = signal<OfferedUnits>({ userNo: '', options: [] });
  protected readonly isBusy = signal(false);

  /** Ends with each leaving: a login that comes later must not take the user away from another page. */
  private visit = new AbortController();
  private unitQueryTimer?: ReturnType<typeof setTimeout>;
  private unitQuery?: Promise<void>;

  async ionViewWillEnter(): Promise<void> {
    this.visit = new AbortController();
    void this.screen.setStatusBarText('dark');
    const company = this.session.companyServer();
    if (!company) return this.goApplyList();
    if (this.company() && !isSameCompany(company, this.company())) {
      // What was typed for one company is nothing for another.
      this.account.set(emptyAccount());
      this.isKeepPassword.set(false);
      this.units.set({ userNo: '', options: [] });
    }
    this.company.set(company);
    const remembered = await this.rememberedLogins.get(company);
    if (!remembered) return;
    const { isKeepPassword, ...account } = remembered;
    this.account.set({ ...account, departmentId: null });
    this.isKeepPassword.set(!!isKeepPassword);
    this.units.set({ userNo: numberOf(account), options: [] });
    this.unitQueryTimer = setTimeout(() => this.queryDepartment(), unitQueryDelay);
  }

  ionViewDidLeave(): void {
    this.visit.abort();
    clearTimeout(this.unitQueryTimer);
    void this.screen.setStatusBarText('light');
  }

  protected goApplyList(): Promise<void> {
    return this.pages.push('ApplyListPage');
  }

  /** Asks which units the user number belongs to. The newest question counts; a failed one changes nothing. */
  protected queryDepartment(): Promise<void> {
    clearTimeout(this.unitQueryTimer);
    const userNo = numberOf(this.account());
    if (userNo !== this.units().userNo) {
      this.units.set({ userNo, options: [] });
      this.account.update((account) => ({
        ...account,
        stationId: null,
        unitName: undefined,
        departmentId: null,
      }));
    }
    const query = this.loadUnits(userNo).finally(() => {
      if (this.unitQuery === query) this.unitQuery = undefined;
    });
    this.unitQuery = query;
    return query;
  }

  private async loadUnits(userNo: string): Promise<void> {
    const company = this.company();
    if (!userNo || !company) return;
    const reply = await this.api
      .at(company)
      .get<UserUnits>(ApiEndpoints.User.QueryDepartments, { userNo })
      .catch(() => null);
    if (!reply || userNo !== this.units().userNo || company !== this.company()) return;
    const options = unitOptionsOf(reply.data ?? {});
    this.units.set({ userNo, options, defaultStationId: reply.data?.major?.default_station_id });
    const departmentId = chooseUnit(options, this.account())?.value ?? null;
    this.account.update((account) => ({ ...account, departmentId }));
  }

  protected async doLogin(): Promise<void> {
    const company = this.company();
    if (!company || this.isBusy()) return;
    const { signal } = this.visit;
    this.isBusy.set(true);
    try {
      const isKnown = numberOf(this.account()) === this.units().userNo;
      if (!isKnown || !this.units().options.length)
        await ((isKnown && this.unitQuery) || this.queryDepartment());
      const account = this.withChosenUnit();
      const lastUser = this.session.user();
      await this.logins.login(company, account, signal);
      await this.remember(company, account);
      const isBack = account.userNo === lastUser?.userNo && isSameCompany(company, lastUser.companyServer);
      await (this.resume() && isBack ? this.leave() : this.pages.setRoot('TabsPage'));
    } catch (failure) {
      if (!signal.aborted) await this.api.defaultCatchHandler(failure);
    } finally {
      this.isBusy.set(false);
    }
  }

  private withChosenUnit(): Account {
    const account = this.account();
    const unit = this.units().options.find((option) => option.value === account.departmentId);
    return unit ? { ...account, stationId: unit.stationId, unitName: unit.unitName } : account;
  }

  /** A full store must not undo a login that succeeded. */
  private async remember(company: CompanyServer, account: Account): Promise<void> {
    const { defaultStationId } = this.units();
    await Promise.allSettled([
      this.rememberedLogins.set(company, { ...account, isKeepPassword: this.isKeepPassword() }),
      defaultStationId
        ? this.storage.setItem(CompanyRecords.defaultStationId, defaultStationId)
        : this.storage.remove(CompanyRecords.defaultStationId),
    ]);
  }
}

function emptyAccount(): Account {
  return { userNo: null, password: null, stationId: null, departmentId: null };
}

/** The user number as the server looks it up: people type blanks into it. */
function numberOf(account: Account): string {
  return (account.userNo ?? '').replace(/\s/g, '');
}
