/*
 * Loads one list of customers to visit, chosen by two signals: the type of list and, optionally, a
 * maintainer. When the user changes either, the rows are cleared and requested again. A quiet
 * refresh renews them under the same choices, for instance after a follow-up has been recorded.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSelect } from '@ionic/angular/ion-select';
import { IonSelectOption } from '@ionic/angular/ion-select-option';
import { PageHeader } from '../page/page-header';
import { Customers } from '@app/core/customer/customers';
import { ListLoader } from '@app/core/lists/list-loader';
import { PageOpener } from '@app/core/navigation/page-opener';
import { Session } from '@app/core/session/session';
import { chooseMaintainer } from '@app/domain/customer/maintainer';
import {
  visitSummaryTypes,
  type VisitSummaryRow,
  type VisitSummaryType,
} from '@app/domain/customer/visit-summary';
import { ListContent } from '../page/list-content';
import { LongList } from '../page/long-list';
import { CustomerFollowItemComponent } from './customer-follow-item';
import { pickMaintainer } from '../staff/pick';

/**
 * Shows one of the server's lists of customers who need attention. The title chooses the list; with `skipLevel`, the
 * user can choose a colleague.
 */
@Component({
  selector: 'summary-list',
  imports: [
    PageHeader,
    CustomerFollowItemComponent,
    FormsModule,
    IonButton,
    IonSelect,
    IonSelectOption,
    ListContent,
    LongList,
  ],
  templateUrl: './summary-list.html',
  styleUrl: './summary-list.scss',
})
export class SummaryList {
  private readonly service = inject(Customers);
  private readonly pages = inject(PageOpener);
  private readonly session = inject(Session);

  /** The lists that the title offers. */
  readonly group = input.required<VisitSummaryType['group']>();
  readonly customerType = input.required<number>();
  readonly skipLevel = input(false);

  protected readonly types = computed(() => visitSummaryTypes.filter(({ group }) => group === this.group()));
  /**
   * Starts with the list that the page asks for, and then holds the user's choice. A new value of
   * the input replaces that choice.
   */
  protected readonly type = linkedSignal(() => this.customerType());

  /**
   * Unset at first: the header shows the user's own name, but the list isn't filtered, so that it matches its counter.
   */
  private readonly choice = signal<{ label: string; maintainerId?: string } | undefined>(undefined);
  /**
   * Shows the chosen label, or else the name of the signed-in user. '维系人' stands in while no user
   * is known.
   */
  protected readonly seller = computed(
    () => this.choice()?.label ?? this.session.user()?.extend.userName ?? '维系人',
  );

  /**
   * Both signals are read when a request is made, so they must be set before `ask` is called. A
   * maintainer 'u7' gives the condition { maintainer_id__like: 'u7' }; without an id, no condition
   * is passed at all.
   */
  protected readonly customers = new ListLoader<VisitSummaryRow>((pageNo) => {
    const maintainerId = this.choice()?.maintainerId;
    const condition = maintainerId ? { maintainer_id__like: maintainerId } : undefined;
    return this.service.toVisit(this.type(), condition, { pageNo, pageSize: 100 });
  });

  /**
   * An arrow function, because it is handed over as a bare callback in `recordFollowUp`. A method
   * would lose its `this` there.
   */
  readonly refresh = () => this.customers.renew({ isQuiet: true });

  /** The old rows would be wrong under the new title. */
  private ask(): Promise<void> {
    this.customers.clear();
    return this.customers.change();
  }

  protected selectType(type: number): void {
    this.type.set(type);
    void this.ask();
  }

  protected async select(): Promise<void> {
    const answer = await pickMaintainer(this.pages);
    const user = this.session.user();
    // If the picker was closed without an answer, or no user is signed in, the rows and the header
    // stay as they are.
    if (!answer || !user) return;
    this.choice.set(chooseMaintainer(answer, user.extend.userId));
    await this.ask();
  }

  protected recordFollowUp(customer: VisitSummaryRow): void {
    this.pages.modal('CustomerDynamicFollowEditPage', { customer, callback: this.refresh });
  }
}
