import { Component, computed, DestroyRef, inject, linkedSignal, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonButtons } from '@ionic/angular/ion-buttons';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { FormRow } from '@app/components/form/form-row';
import { SelectField } from '@app/components/form/select-field';
import { SwitchField } from '@app/components/form/switch-field';
import { TextField } from '@app/components/form/text-field';
import { BackButton } from '@app/components/page/back-button';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { soon } from '@app/core/server/transport';
import { Auth } from '@app/core/session/auth';
import { Login } from '@app/core/session/login';
import { RememberedLogins, type RememberedLogin } from '@app/core/session/remembered-logins';
import { Session } from '@app/core/session/session';
import { CompanyRecords } from '@app/core/storage/company-records';
import { KeyValueStorage } from '@app/core/storage/key-value-storage';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import { userNumberOf, type Account } from '@app/domain/account/login-user';
import {
  chooseUnit,
  unitOptionsOf,
  type AccountUnit,
  type UnitOption,
  type UserUnits,
} from '@app/domain/account/login-units';
import { isSameCompany, type CompanyServer } from '@app/domain/company/company-server';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';
import { Screen } from '@app/phone/screen';

const unitQueryDelay = 2000;

@Component({
  selector: 'page-login',
  imports: [
    BackButton,
    FormRow,
    FormsModule,
    SelectField,
    SwitchField,
    TextField,
    IonButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonSpinner,
    IonToolbar,
  ],
  templateUrl: './login.html',
  styleUrl: './login.scss',
})
export class LoginPage {
  private readonly api = inject(Api);
  private readonly auth = inject(Auth);
  private readonly leave = injectLeave();
  private readonly loading = inject(LoadingIndicator);
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);
  private readonly rememberedLogins = inject(RememberedLogins);
  private readonly screen = inject(Screen);
  private readonly session = inject(Session);
  private readonly storage = inject(KeyValueStorage);

  protected readonly company = signal<CompanyServer | null>(null);
  protected readonly userNo = signal('');
  protected readonly password = signal('');
  protected readonly isKeepPassword = signal(false);

  private readonly lastLogin = signal<RememberedLogin | null>(null);
  private readonly userNumber = computed(() => userNumberOf({ userNo: this.userNo() }));
  private readonly loadedUnits = signal<UserUnits & { userNumber: string }>({ userNumber: '' });
  /** The units of the typed user number; none while those of another number are loaded. */
  private readonly ownUnits = computed((): UserUnits =>
    this.loadedUnits().userNumber === this.userNumber() ? this.loadedUnits() : {},
  );
  protected readonly units = computed(() => unitOptionsOf(this.ownUnits()));
  protected readonly departmentId = linkedSignal<readonly UnitOption[], Account['departmentId']>({
    source: this.units,
    computation: (units, last) => chooseUnit(units, this.unitFor(last?.value))?.value ?? null,
  });

  /** The login under way. Leaving the page aborts it, so that it can't take the user away from another page. */
  private readonly attempt = signal<AbortController | undefined>(undefined);
  protected readonly isBusy = computed(() => !!this.attempt());
  private unitQueryTimer?: ReturnType<typeof setTimeout>;
  private lastUnitQuery = 0;

  constructor() {
    inject(DestroyRef).onDestroy(() => this.api.forgetLoginRedirect());
  }

  async ionViewWillEnter(): Promise<void> {
    void this.screen.setStatusBarText('dark');
    // Pages beneath may still wait for answers, but their loading indicator must not cover the login.
    this.loading.clear();
    const company = this.session.companyServer();
    if (!company) return this.goApplyList();
    const remembered = await this.rememberedLogins.get(company);
    // Without a remembered login, what was typed stays, unless the company has changed or has been deleted.
    if (remembered || !isSameCompany(company, this.company()) || !(await this.isKnown(company)))
      this.fillIn(remembered);
    this.company.set(company);
    if (remembered) this.unitQueryTimer = setTimeout(() => this.queryDepartment(), unitQueryDelay);
  }

  ionViewDidLeave(): void {
    this.attempt()?.abort();
    this.attempt.set(undefined);
    clearTimeout(this.unitQueryTimer);
    void this.screen.setStatusBarText('light');
  }

  private async isKnown(company: CompanyServer): Promise<boolean> {
    return (await this.auth.getAllCompanyServer()).some((other) => isSameCompany(other, company));
  }

  private fillIn(login: RememberedLogin | null): void {
    this.lastLogin.set(login);
    this.userNo.set(login?.userNo ?? '');
    this.password.set(login?.password ?? '');
    this.isKeepPassword.set(!!login?.isKeepPassword);
    this.loadedUnits.set({ userNumber: '' });
  }

  protected goApplyList(): Promise<void> {
    return this.pages.push('ApplyListPage');
  }

  /** Asks which units the user number belongs to. The form takes the newest answer; a failed one changes nothing. */
  protected async queryDepartment(): Promise<UserUnits> {
    clearTimeout(this.unitQueryTimer);
    const query = ++this.lastUnitQuery;
    const userNumber = this.userNumber();
    const company = this.company();
    if (!userNumber || !company) return {};
    const units = await this.api
      .at(company)
      .get<UserUnits>(ApiEndpoints.User.QueryDepartments, { userNo: userNumber })
      .then(({ data }) => data ?? {})
      .catch(() => null);
    if (units && query === this.lastUnitQuery && company === this.company())
      this.loadedUnits.set({ ...units, userNumber });
    return units ?? {};
  }

  protected async doLogin(): Promise<void> {
    const company = this.company();
    if (!company || this.isBusy()) return;
    const attempt = new AbortController();
    this.attempt.set(attempt);
    try {
      await this.logIn(company, attempt.signal);
    } catch (failure) {
      // Every failure is only shown: the default handler would answer an expired login by opening this very page.
      if (!attempt.signal.aborted) this.api.showFailure(failure);
    } finally {
      if (this.attempt() === attempt) this.attempt.set(undefined);
    }
  }

  private async logIn(company: CompanyServer, signal: AbortSignal): Promise<void> {
    // The form is read at once, because the user can still type until the fields are drawn as disabled.
    const [userNo, password, last] = [this.userNo(), this.password(), this.unitFor(this.departmentId())];
    const units = this.units().length ? this.ownUnits() : await this.findUnits(!!last.departmentId);
    signal.throwIfAborted();
    const unit = chooseUnit(unitOptionsOf(units), last);
    const { stationId, unitName } = unit ?? last;
    const departmentId = unit ? unit.value : last.departmentId;
    const account = { userNo, password, stationId, departmentId, unitName };
    const owner = this.session.owner();
    await this.logins.login(company, account, signal);
    await this.remember(company, account, units.major?.default_station_id);
    // After an expired login, unfinished work may lie beneath. Only the same person with the same unit and rights goes
    // back to it.
    await (owner === this.session.owner() ? this.leave() : this.pages.setRoot('TabsPage'));
  }

  /** If the phone knows a unit already, nobody waits long for the server's. */
  private async findUnits(isKnown: boolean): Promise<UserUnits> {
    const query = this.queryDepartment();
    return (await soon(query)) ?? (isKnown ? {} : query);
  }

  /** The chosen unit, or else the one with which this user number logged in last. */
  private unitFor(chosen: Account['departmentId'] = null): AccountUnit {
    const last = this.lastLogin();
    if (!last || userNumberOf(last) !== this.userNumber()) return { stationId: null, departmentId: chosen };
    return { ...last, departmentId: chosen ?? last.departmentId };
  }

  /** Failures are ignored, because a full storage must not undo a login that succeeded. */
  private async remember(company: CompanyServer, account: Account, defaultStationId?: string): Promise<void> {
    await Promise.allSettled([
      this.rememberedLogins.set(company, { ...account, isKeepPassword: this.isKeepPassword() }),
      defaultStationId
        ? this.storage.setItem(CompanyRecords.defaultStationId, defaultStationId)
        : this.storage.remove(CompanyRecords.defaultStationId),
    ]);
  }
}
