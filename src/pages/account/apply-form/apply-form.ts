import { Component, computed, inject, signal, type WritableSignal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonInput } from '@ionic/angular/ion-input';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Gateway, type DirectoryEntry } from '@app/core/server/gateway';
import { Auth } from '@app/core/session/auth';
import { Login } from '@app/core/session/login';
import { LoadingIndicator } from '@app/core/ui/loading-indicator';
import { Toasts } from '@app/core/ui/toasts';
import type { CompanyServer } from '@app/domain/company/company-server';
import {
  departmentsOf,
  missingInput,
  newDeviceApplication,
  suggestCompanies,
} from '@app/domain/company/device-application';
import type { DepartmentRecord, StationRecord } from '@app/domain/company/organisation';
import { ApiEndpoints } from '@app/domain/server/api-endpoints';

const directoryPause = 5000;

@Component({
  selector: 'page-apply-form',
  imports: [
    PageHeader,
    FormsModule,
    IonButton,
    IonContent,
    IonInput,
    IonItem,
    IonLabel,
    IonList,
    IonListHeader,
    IonSelect,
    IonSelectOption,
  ],
  templateUrl: './apply-form.html',
})
export class ApplyFormPage {
  private readonly api = inject(Api);
  private readonly auth = inject(Auth);
  private readonly gateway = inject(Gateway);
  private readonly loading = inject(LoadingIndicator);
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);

  private readonly companies = signal<DirectoryEntry[] | undefined>(undefined);
  protected readonly keyword = signal('');
  protected readonly showAutoComplete = signal(false);
  protected readonly filterList = computed(() => suggestCompanies(this.companies() ?? [], this.keyword()));

  /** Why a typed name finds nothing. */
  protected readonly searchHint = computed(() => {
    if (!this.keyword() || this.filterList().length) return '';
    if (!this.companies()) return '正在查询公司目录...';
    return this.companies()?.length ? '没有找到该公司' : '公司目录里还没有公司';
  });

  /** The chosen company once its server is known, and what that server offers a phone that it has not admitted. */
  private readonly companyServer = signal<CompanyServer | null>(null);
  protected readonly stations = signal<StationRecord[]>([]);
  private readonly departments = signal<DepartmentRecord[]>([]);

  protected readonly account = newDeviceApplication();
  private directoryTimer?: ReturnType<typeof setInterval>;
  /** Replies that belong to an earlier choice, or to a page that was left, count for nothing. */
  private choice = 0;

  /** Asks for the directory until it has come. */
  ionViewDidEnter(): void {
    clearInterval(this.directoryTimer);
    this.directoryTimer = setInterval(() => {
      if (this.companies()?.length) clearInterval(this.directoryTimer);
      else void this.getQueryGateWay();
    }, directoryPause);
  }

  ionViewDidLeave(): void {
    clearInterval(this.directoryTimer);
    this.choice++;
  }

  private async getQueryGateWay(): Promise<void> {
    try {
      this.companies.set(await this.gateway.getCompanies());
    } catch (failure) {
      await this.api.defaultCatchHandler(failure);
    }
  }

  protected async choiceCompany({ companyName }: DirectoryEntry): Promise<void> {
    if (companyName !== this.account.companyName) {
      Object.assign(this.account, { companyName, stationId: null, applyDept: null });
    }
    this.keyword.set(companyName);
    this.showAutoComplete.set(false);
    this.companyServer.set(null);
    this.stations.set([]);
    this.departments.set([]);
    const choice = ++this.choice;
    await this.withIndicator(choice, () => this.queryServer(companyName, choice));
  }

  /** Finds the company's server and asks it whether this phone is admitted; if not, there is a form to fill in. */
  private async queryServer(companyName: string, choice: number): Promise<void> {
    const company = await this.gateway.getCompany(companyName);
    if (choice !== this.choice) return;
    if (!company) return this.toasts.show('没有找到该公司的服务器');
    const server = this.api.at(company);
    const { data } = await server.post<{ isAudited?: boolean }>(ApiEndpoints.Auth.ValidateMobileKey, {
      mobileKey: await this.api.getToken(),
    });
    if (choice !== this.choice) return;
    if (data?.isAudited) return this.goLogin(company, choice);
    this.companyServer.set(company);
    const show = <Row>(path: string, rows: WritableSignal<Row[]>) =>
      server.get<Row[]>(path).then((reply) => {
        if (choice === this.choice) rows.set(reply.data ?? []);
      });
    await Promise.all([
      show(ApiEndpoints.Base.Stations, this.stations),
      show(ApiEndpoints.Base.Departments, this.departments),
    ]);
    if (choice !== this.choice || this.stations().length) return;
    await this.toasts.show('该公司还没有站点，暂时无法申请');
  }

  /** The departments of the chosen station. */
  protected queryDepartment(): DepartmentRecord[] {
    return departmentsOf(this.departments(), this.account.stationId);
  }

  protected onStationChange(): void {
    const isOffered = this.queryDepartment().some((unit) => unit.unit_name === this.account.applyDept);
    if (!isOffered) this.account.applyDept = null;
  }

  protected async submit(): Promise<void> {
    const missing = missingInput(this.account);
    const company = this.companyServer();
    if (missing || !company) return this.toasts.show(missing ?? '点击录入公司名称');
    const choice = this.choice;
    await this.withIndicator(choice, async () => {
      const application = { ...this.account, mobileKey: await this.api.getToken() };
      await this.api
        .at(company)
        .post(ApiEndpoints.Auth.Apply, { CertificationData: JSON.stringify(application) });
      await this.goLogin(company, choice);
    });
  }

  /** The company is known from now on; whoever has gone elsewhere meanwhile stays there. */
  private async goLogin(company: CompanyServer, choice: number): Promise<void> {
    await this.auth.addCompanyServer(company).catch(this.api.showFailure);
    if (choice === this.choice) await this.logins.openCompany(company, this.pages);
  }

  private async withIndicator(choice: number, work: () => Promise<void>): Promise<void> {
    const done = this.loading.show();
    try {
      await work();
    } catch (failure) {
      if (choice === this.choice) await this.api.defaultCatchHandler(failure);
    } finally {
      done();
    }
  }
}
