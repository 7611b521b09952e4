/*
 * Lists the companies this phone knows, opens the login of a chosen one and deletes those the user
 * removes. `refreshCompanies` is the one place that fills the list; it runs on each entry to the
 * page and after a deletion, so that what is shown comes from `Auth` and not from local edits.
 */
import { Component, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { trash } from 'ionicons/icons';
import { PageHeader } from '@app/components/page/page-header';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Auth } from '@app/core/session/auth';
import { Login } from '@app/core/session/login';
import { RememberedLogins } from '@app/core/session/remembered-logins';
import type { CompanyServer } from '@app/domain/company/company-server';

@Component({
  selector: 'page-apply-list',
  imports: [
    PageHeader,
    IonButton,
    IonContent,
    IonIcon,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    IonLabel,
    IonList,
  ],
  templateUrl: './apply-list.html',
})
export class ApplyListPage {
  private readonly api = inject(Api);
  private readonly auth = inject(Auth);
  private readonly logins = inject(Login);
  private readonly pages = inject(PageOpener);
  private readonly rememberedLogins = inject(RememberedLogins);

  /**
   * `undefined` until the first read has finished, which differs from an empty list.
   */
  protected readonly companies = signal<CompanyServer[] | undefined>(undefined);
  protected readonly trash = trash;
  /**
   * Lives as long as this page object, so a page created anew can offer the form again.
   */
  private hasOfferedForm = false;

  ionViewWillEnter(): Promise<void> {
    return this.refreshCompanies();
  }

  /** While the list is empty the form opens by itself, but only once, so that the user can come back from it. */
  private async refreshCompanies(): Promise<void> {
    const companies = await this.auth.getAllCompanyServer();
    this.companies.set(companies);
    if (companies.length || this.hasOfferedForm) return;
    // Set before the form opens, because coming back from it runs `ionViewWillEnter` and so this
    // method again.
    this.hasOfferedForm = true;
    await this.goAddForm();
  }

  protected goAddForm(): Promise<void> {
    return this.pages.push('ApplyFormPage');
  }

  protected goLogin(company: CompanyServer): Promise<void> {
    return this.logins.openCompany(company, this.pages);
  }

  protected async removeCompanyServer(company: CompanyServer): Promise<void> {
    // The company and its remembered login go together. A failure of either is shown, and the list
    // is read again in both cases, so that it tells what is really left.
    await Promise.all([this.auth.removeCompanyServer(company), this.rememberedLogins.forget(company)]).catch(
      this.api.showFailure,
    );
    await this.refreshCompanies();
  }
}
