import { Component, computed, inject, input, signal, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonRefresher } from '@ionic/angular/ion-refresher';
import { IonRefresherContent } from '@ionic/angular/ion-refresher-content';
import { IonSearchbar } from '@ionic/angular/ion-searchbar';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { RefresherCustomEvent } from '@ionic/angular';
import { PageHeader } from '@app/components/page/page-header';
import { AutoAvatarComponent } from '@app/components/staff/auto-avatar';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { LongList } from '@app/components/page/long-list';
import { PickRow } from '@app/components/picker/pick-row';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { SysInfo } from '@app/core/server/sys-info';
import { Session } from '@app/core/session/session';
import { StaffDirectory } from '@app/core/staff/staff-directory';
import type { DepartmentRecord } from '@app/domain/company/organisation';
import {
  filterStaff,
  groupByLetter,
  stationsOf,
  type StaffContact,
  type Station,
} from '@app/domain/staff/staff-contact';

/** All colleagues by letter, station and department. Opened with `onChoiceContact`, it lets the user choose one. */
@Component({
  selector: 'page-tab-contacts',
  imports: [
    PageHeader,
    AutoAvatarComponent,
    EmptyListView,
    FormsModule,
    IonButton,
    IonContent,
    IonRefresher,
    IonRefresherContent,
    IonSearchbar,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    LongList,
    PickRow,
  ],
  templateUrl: './tab-contacts.html',
  styleUrl: './tab-contacts.scss',
})
export class TabContactsPage implements OnInit {
  private readonly api = inject(Api);
  private readonly directory = inject(StaffDirectory);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  readonly leave = injectLeave<StaffContact>();

  readonly defaultFilter = input<(contact: StaffContact) => boolean>();
  readonly onChoiceContact = input<(contact: StaffContact) => void>();

  /** Nobody is known before the first answer. */
  protected readonly everybody = signal<readonly StaffContact[] | undefined>(undefined);
  private readonly contactStore = computed(() => {
    const [everybody = [], mayBeChosen] = [this.everybody(), this.defaultFilter()];
    return mayBeChosen ? everybody.filter(mayBeChosen) : everybody;
  });

  protected readonly stations = signal<readonly Station[]>([]);
  protected readonly station = signal<Station | null>(null);
  protected readonly department = signal<DepartmentRecord | null>(null);
  /** Of the department that was chosen last: it stays in the title. */
  protected readonly departmentName = signal('');
  protected readonly keyword = signal('');
  /** Choosing all stations shows everybody, whatever still stands in the search field. */
  private readonly isSearching = signal(false);

  protected readonly isFiltered = computed(() => this.isSearching() || !!this.station());
  /** Letters and people in one list; a filtered one goes without letters. */
  protected readonly rows = computed((): ({ key: string } | { contact: StaffContact })[] => {
    if (!this.isFiltered()) {
      return groupByLetter(this.contactStore(), ({ user_no, name_pinyin }) => user_no && name_pinyin).flatMap(
        ({ key, list }) => [{ key }, ...list.map((contact) => ({ contact }))],
      );
    }
    const filter = {
      keyword: this.isSearching() ? this.keyword() : '',
      station: this.station() ?? undefined,
      department: this.department() ?? undefined,
    };
    return filterStaff(this.contactStore(), filter).map((contact) => ({ contact }));
  });

  ngOnInit(): void {
    this.loadDepartments().catch(() => undefined);
    void this.refresh();
  }

  private async refresh({ isForced = false } = {}): Promise<void> {
    try {
      const kept = isForced ? [] : await this.directory.read();
      this.everybody.set(kept.length ? kept : await this.directory.load());
    } catch (failure) {
      this.everybody.update((everybody) => everybody ?? []);
      await this.api.defaultCatchHandler(failure);
    }
  }

  protected async doRefresh(event: RefresherCustomEvent): Promise<void> {
    await this.refresh({ isForced: true });
    await event.target.complete();
  }

  /** The user's own station and department are chosen at first. */
  private async loadDepartments(): Promise<void> {
    this.stations.set(stationsOf(await this.sysInfo.getDepartments()));
    const { unitName, extend } = await this.session.init();
    const own = this.stations().filter((station) => station.unit_name === unitName);
    const departments = own.flatMap((station) => station.children);
    this.station.set(own.at(-1) ?? null);
    this.chooseDepartment(
      departments.filter((unit) => unit.unit_name === extend.departmentName).at(-1) ?? null,
    );
  }

  protected chooseStation(station: Station | null): void {
    this.station.set(station);
    this.isSearching.set(!!station && this.isSearching());
    this.chooseDepartment(station?.children[0] ?? null);
  }

  protected chooseDepartment(department: DepartmentRecord | null): void {
    this.department.set(department);
    if (department) this.departmentName.set(department.unit_name);
  }

  protected updateSearch(keyword: string | null | undefined): void {
    this.keyword.set(keyword ?? '');
    this.isSearching.set(!!keyword);
  }

  protected async goDetail(contact: StaffContact): Promise<void> {
    const choose = this.onChoiceContact();
    if (!choose) return this.pages.pushOnRoot('ContactDetailPage', { contact });
    choose(contact);
    await this.leave({ value: contact });
  }
}
