/*
 * Lets a user pick a company, finds out whether its server admits this phone already, and sends an
 * application if not. The directory is polled while the page is shown and feeds the suggestions
 * for the typed keyword; choosing one writes the company name to `account` and refreshes
 * `reception`, which reads that name. An answer without stations leads straight to the login, any
 * other fills the form's options. `submit` needs that answer too, because the application goes to
 * the server found in it.
 */
import { Component, computed, effect, inject, signal, untracked } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { FormPanel } from '@app/components/form/form-panel';
import { AnswerView } from '@app/components/page/answer-view';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { PageHeader } from '@app/components/page/page-header';
import { SearchNames } from '@app/components/page/search-names';
import { guardChanges } from '@app/core/navigation/guard-changes';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Gateway, type DirectoryEntry } from '@app/core/server/gateway';
import { Latest } from '@app/core/server/latest';
import { Auth } from '@app/core/session/auth';
import { Login } from '@app/core/session/login';
import { EditedRecord } from '@app/core/ui/edited-record';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import type { CompanyServer } from '@app/domain/company/company-server';
import {
  departmentsOf,
  missingInput,
  newDeviceApplication,
  suggestCompanies,
  withOwnDepartment,
  type DeviceApplication,
} from '@app/domain/company/device-application';
import type { FormField } from '@app/domain/form/form-field';
import type { DepartmentRecord, StationRecord } from '@app/domain/company/organisation';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';

/**
 * Milliseconds between two requests for the directory, and also before the first one, because
 * `setInterval` waits before its first call.
 */
const directoryPause = 5000;

/**
 * How a company's server receives this phone. Without `stations` the phone is admitted already; otherwise the user
 * applies for one of them.
 */
interface Reception {
  company: CompanyServer;
  stations?: StationRecord[];
  departments?: DepartmentRecord[];
}

@Component({
  selector: 'page-apply-form',
  imports: [
    AnswerView,
    EmptyListView,
    FormPanel,
    FormsModule,
    IonButton,
    IonContent,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    PageHeader,
    SearchNames,
  ],
  templateUrl: './apply-form.html',
  providers: [Work],
})
export class ApplyFormPage {
  private readonly api = inject(Api);
  private readonly auth = inject(Auth);
  private readonly gateway = inject(Gateway);
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);
  private readonly work = inject(Work);

  private readonly companies = signal<DirectoryEntry[] | undefined>(undefined);
  protected readonly keyword = signal('');
  /** True while the user is still composing Chinese characters: what stands in the field then isn't a name yet. */
  protected readonly isComposing = signal(false);
  protected readonly showAutoComplete = signal(false);
  protected readonly filterList = computed(() => suggestCompanies(this.companies() ?? [], this.keyword()));

  /** Why a typed name finds nothing. */
  protected readonly searchHint = computed(() => {
    if (!this.keyword() || this.isComposing() || this.filterList().length) return '';
    // `undefined` means that no answer has come yet, an empty array that the answer listed no
    // company.
    if (!this.companies()) return '正在查询公司目录...';
    return this.companies()?.length ? '没有找到该公司' : '公司目录里还没有公司';
  });

  private readonly edited = new EditedRecord(newDeviceApplication);
  protected readonly account = this.edited.value;
  /** What the chosen company's server answered. It is forgotten as soon as the user looks for another company. */
  protected readonly reception = new Latest(() => this.queryServer(this.account().companyName ?? ''));
  protected readonly stations = computed(() => this.reception.value()?.stations);
  protected readonly fields = computed((): FormField<DeviceApplication>[] => {
    const departments = departmentsOf(this.reception.value()?.departments ?? [], this.account().stationId);
    return [
      {
        kind: 'select',
        key: 'stationId',
        label: '站点',
        options: (this.stations() ?? []).map(({ stationName, stationId }) => ({
          label: stationName,
          value: stationId,
        })),
      },
      {
        kind: 'select',
        key: 'applyDept',
        label: '部门',
        isReadonly: !departments.length,
        options: departments.map(({ unit_name }) => ({ label: unit_name, value: unit_name })),
      },
      { kind: 'text', key: 'applyUser', label: '申请人' },
      { kind: 'text', key: 'applyRemark', label: '申请描述' },
    ];
  });
  private directoryTimer?: ReturnType<typeof setInterval>;

  constructor() {
    guardChanges(this.edited.isChanged, { fallback: 'ApplyFormPage' });
    // An admitted phone has nothing to fill in. `untracked` keeps signals that `goLogin` reads
    // from becoming dependencies, which would start the login again whenever one of them changed.
    effect(() => {
      const reception = this.reception.value();
      if (reception && !reception.stations) untracked(() => void this.goLogin(reception.company));
    });
  }

  /** Asks for the directory until it has come. */
  ionViewDidEnter(): void {
    // Entering again must not leave an older timer running beside the new one, since the field can
    // hold and clear just one.
    clearInterval(this.directoryTimer);
    this.directoryTimer = setInterval(() => {
      // The timer stops itself at the first tick that finds companies. An empty answer counts as
      // none, so the directory is asked for again.
      if (this.companies()?.length) clearInterval(this.directoryTimer);
      else void this.getQueryGateWay();
    }, directoryPause);
  }

  ionViewDidLeave(): void {
    clearInterval(this.directoryTimer);
    // A pending query is dropped, because nobody waits for its answer here any more. A finished
    // one stays, and with it the form's options.
    if (this.reception.isLoading()) this.reception.forget();
  }

  /**
   * A failure leaves `companies` as it was, so while that is empty the timer asks again on its
   * next tick.
   */
  private async getQueryGateWay(): Promise<void> {
    try {
      this.companies.set(await this.gateway.getCompanies());
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  /** Whoever looks for a company has given up the one chosen before. */
  protected onKeywordFocus(): void {
    this.showAutoComplete.set(true);
    this.reception.forget();
  }

  protected choiceCompany({ companyName }: DirectoryEntry): void {
    // Station and department belong to one company, so another company clears both choices.
    // Choosing the same one again keeps them.
    if (companyName !== this.account().companyName)
      this.account.update((account) => ({ ...account, companyName, stationId: null, applyDept: null }));
    this.keyword.set(companyName);
    this.showAutoComplete.set(false);
    // Comes after the update, because `queryServer` is given the name that `account` holds at this
    // moment.
    void this.reception.refresh();
  }

  /** Finds the company's server and asks it whether this phone is admitted; if not, also for what the form offers. */
  private async queryServer(companyName: string): Promise<Reception> {
    const company = await this.gateway.getCompany(companyName);
    if (!company) return Promise.reject('没有找到该公司的服务器');
    const server = this.api.at(company);
    const { data } = await server.post<{ isAudited?: boolean }>(ApiEndpoints.Auth.ValidateMobileKey, {
      mobileKey: await this.api.getToken(),
    });
    if (data?.isAudited) return { company };
    // Neither list depends on the other, so both are requested at once. If one request fails, the
    // whole query fails.
    const [stations, departments] = await Promise.all([
      server.get<StationRecord[]>(ApiEndpoints.Base.Stations),
      server.get<DepartmentRecord[]>(ApiEndpoints.Base.Departments),
    ]);
    // A missing list must become an empty one here: without `stations` the phone would count as
    // admitted and the constructor's effect would open the login.
    return { company, stations: stations.data ?? [], departments: departments.data ?? [] };
  }

  protected change(changes: Partial<DeviceApplication>): void {
    const application = { ...this.account(), ...changes };
    this.account.set(withOwnDepartment(application, this.reception.value()?.departments ?? []));
  }

  protected async submit(): Promise<void> {
    // Whether there is anything to apply for isn't known until the server has answered.
    if (this.reception.isLoading()) return;
    // Taken before anything is awaited, so that the application and the login that follows concern
    // the same server even if `reception` changes meanwhile.
    const company = this.reception.value()?.company;
    if (!company) return this.toasts.refuse('点击录入公司名称');
    const missing = missingInput(this.account());
    if (missing) return this.toasts.refuse(missing);
    const sent = await this.work.run(async () => {
      const application = { ...this.account(), mobileKey: await this.api.getToken() };
      // The endpoint gets the application as one JSON text inside the request's object, with the
      // phone's key added.
      const CertificationData = JSON.stringify(application);
      return this.api.at(company).post(ApiEndpoints.Auth.Apply, { CertificationData });
    });
    if (!sent) return;
    // Stands before the way to the login, because the guard set up in the constructor watches this
    // record's `isChanged`.
    this.edited.renew(this.account());
    await this.goLogin(company);
  }

  /** Remembers the company and opens its login, unless the user has left this page meanwhile. */
  private async goLogin(company: CompanyServer): Promise<void> {
    // A failure to save the company is shown, but the login opens all the same.
    await this.auth.addCompanyServer(company).catch(this.api.showFailure);
    if (this.pages.isShown('ApplyFormPage')) await this.logins.openCompany(company, this.pages);
  }
}
