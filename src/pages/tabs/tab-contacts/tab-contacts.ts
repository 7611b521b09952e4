import { Component, computed, inject, input, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { EmptyListView } from '@app/components/page/empty-list-view';
import { ListContent } from '@app/components/page/list-content';
import { LongList } from '@app/components/page/long-list';
import { PageHeader } from '@app/components/page/page-header';
import { SearchField } from '@app/components/page/search-field';
import { PickRow } from '@app/components/picker/pick-row';
import { AutoAvatarComponent } from '@app/components/staff/auto-avatar';
import { ListLoader } from '@app/core/lists/list-loader';
import type { ListPage } from '@app/core/lists/list-page';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { SysInfo } from '@app/core/server/sys-info';
import { Session } from '@app/core/session/session';
import { StaffDirectory } from '@app/core/staff/staff-directory';
import type { DepartmentRecord } from '@app/domain/company/organisation';
import {
  filterStaff,
  stationsOf,
  withLetters,
  type StaffContact,
  type Station,
} from '@app/domain/staff/staff-contact';

/** All colleagues by letter, station and department. Opened with `onChoiceContact`, it lets the user choose one. */
@Component({
  selector: 'page-tab-contacts',
  imports: [
    AutoAvatarComponent,
    EmptyListView,
    FormsModule,
    IonButton,
    IonSelect,
    IonSelectOption,
    IonToolbar,
    ListContent,
    LongList,
    PageHeader,
    PickRow,
    SearchField,
  ],
  templateUrl: './tab-contacts.html',
  styleUrl: './tab-contacts.scss',
})
export class TabContactsPage {
  protected readonly directory = inject(StaffDirectory);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);
  private readonly sysInfo = inject(SysInfo);
  readonly leave = injectLeave<StaffContact>();

  readonly defaultFilter = input<(contact: StaffContact) => boolean>();
  readonly onChoiceContact = input<(contact: StaffContact) => void>();

  protected readonly staff = new ListLoader(() => this.load());

  protected readonly stations = signal<readonly Station[]>([]);
  protected readonly station = signal<Station | null>(null);
  protected readonly department = signal<DepartmentRecord | null>(null);
  /** The name of the department that was chosen last. It stays in the title when no department is chosen any more. */
  protected readonly departmentName = signal('');
  protected readonly keyword = signal('');
  /** Whether the search field counts. Choosing all stations shows everybody, even if the field still holds a text. */
  private readonly isSearching = signal(false);

  protected readonly filter = computed(() => {
    const [station, department] = [this.station() ?? undefined, this.department() ?? undefined];
    if (!this.isSearching()) return station && { station, department };
    return { keyword: this.keyword(), station, department };
  });
  /** All colleagues under their first letters. A filtered list shows no letters. */
  protected readonly rows = computed(() => {
    const everybody = this.staff.list().filter(this.defaultFilter() ?? (() => true));
    const filter = this.filter();
    if (filter) return filterStaff(everybody, filter);
    return withLetters(everybody, ({ user_no, name_pinyin }) => user_no && name_pinyin);
  });
  protected readonly emptyText = computed(() => (this.filter() ? '暂无符合条件的联系人' : '暂无联系人'));

  constructor() {
    void this.staff.renew();
  }

  ionViewWillEnter(): void {
    if (!this.stations().length) this.loadStations().catch(() => undefined);
  }

  /** A user who already sees colleagues and loads again wants to see changes, so nothing stored is used then. */
  private async load(): Promise<ListPage<StaffContact>> {
    return { rows: await this.directory.find({ isNew: this.staff.list().length > 0 }) };
  }

  /** The user's own station and department are chosen at first, unless he already searches among everybody. */
  private async loadStations(): Promise<void> {
    const { unitName, extend } = await this.session.init();
    this.stations.set(stationsOf(await this.sysInfo.getDepartments()));
    if (this.isSearching()) return;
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

  protected updateSearch(keyword: string): void {
    this.keyword.set(keyword);
    this.isSearching.set(!!keyword);
  }

  protected async goDetail(contact: StaffContact): Promise<void> {
    const choose = this.onChoiceContact();
    if (!choose) return this.pages.pushOnRoot('ContactDetailPage', { contact });
    choose(contact);
    await this.leave({ value: contact });
  }
}
