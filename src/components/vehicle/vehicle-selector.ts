/*
 * Shows a paged list of vehicle models with a search and buttons for strains, and leaves with one
 * model or collects the codes of several. The loader reads the text, the strain and the narrowing
 * at the moment it loads, so the handlers set these signals first and then ask for a change. For a
 * contract the company's rules are requested at the start, and a single model is checked against
 * them before the page is left.
 */
import { Component, computed, inject, input, linkedSignal, signal, type OnInit } from '@angular/core';
import type { RefresherCustomEvent } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { checkmark } from 'ionicons/icons';
import { Contracts } from '@app/core/contract/contracts';
import { ListLoader } from '@app/core/lists/list-loader';
import type { ListPage } from '@app/core/lists/list-page';
import { injectLeave } from '@app/core/navigation/page-opener';
import { Latest } from '@app/core/server/latest';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import type { ContractInfo } from '@app/domain/contract/contract-row';
import type { VehicleModelRow } from '@app/domain/vehicle/vehicle-choices';
import { LightIcon } from '../page/light-icon';
import { ListContent } from '../page/list-content';
import { LongList } from '../page/long-list';
import { PageHeader } from '../page/page-header';
import { SearchField } from '../page/search-field';
import { PickRow } from '../picker/pick-row';

/** Pulling the list down also removes the filter that the opener has set. */
class ModelLoader extends ListLoader<VehicleModelRow> {
  /**
   * `widen` is a callback because the narrowing is kept by the component and not by the loader.
   */
  constructor(
    load: (pageNo: number) => Promise<ListPage<VehicleModelRow>>,
    private readonly widen: () => void,
  ) {
    super(load);
  }

  override onRefresh(event: RefresherCustomEvent): Promise<void> {
    // Has to run before the reload, which reads the narrowing when it builds its query.
    this.widen();
    return super.onRefresh(event);
  }
}

/** Chooses a vehicle model or, with `multi`, several. */
@Component({
  selector: 'vehicle-selector',
  imports: [IonButton, IonToolbar, LightIcon, ListContent, LongList, PageHeader, PickRow, SearchField],
  templateUrl: './vehicle-selector.html',
  styleUrl: './vehicle-selector.scss',
})
export class VehicleSelectorComponent implements OnInit {
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly contracts = inject(Contracts);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();
  /** With `multi` the codes of the chosen models, otherwise the model. */
  readonly leave = injectLeave<VehicleModelRow | string[]>();

  readonly multi = input(false);
  readonly selected = input<readonly string[]>([]);
  /** For a contract, the company's settings may only allow models that have a lowest price. */
  readonly isContract = input(false);
  readonly contract = input<ContractInfo>({});
  readonly keyword = input('');
  readonly vehicleStrain = input('');
  readonly shortName = input('');
  readonly vehicleVno = input('');

  protected readonly chosenIcon = checkmark;
  protected readonly text = linkedSignal(() => this.keyword());
  protected readonly strain = linkedSignal(() => this.vehicleStrain());
  /**
   * A copy, because the opener's array is readonly and the choice changes here.
   */
  protected readonly chosen = linkedSignal(() => [...this.selected()]);
  /** Whether the list is limited to the models that the opener asked for. The user's own search removes this limit. */
  private readonly isNarrowed = signal(true);
  private isFirst = true;

  protected readonly models = new ModelLoader(
    (pageNo) => {
      // Once the narrowing is gone, both keys are left out of the query altogether.
      const opener = this.isNarrowed() ? { shortName: this.shortName(), vehicleVno: this.vehicleVno() } : {};
      const { isFirst } = this;
      // Cleared before the request goes out, so just one query carries `isFirst` as true, even if
      // that request fails.
      this.isFirst = false;
      const query = { pageNo, keyword: this.text(), vehicleStrain: this.strain(), isFirst, ...opener };
      return this.catalogue.models(query, this.isContract());
    },
    () => this.isNarrowed.set(false),
  );
  private readonly rules = new Latest(() => this.contracts.initData('post'));
  private readonly condition = new Latest(() => this.catalogue.condition());
  protected readonly btnList = computed(() => Object.values(this.condition.value()?.vehicleStrains ?? {}));

  async ngOnInit(): Promise<void> {
    void this.condition.refresh();
    // Not awaited, so the models and the rules load side by side.
    void this.models.renew();
    if (!this.isContract() || (await this.rules.refresh())) return;
    // Without the rules no model can be checked, so the list is shown as failed.
    this.models.clear();
    this.models.awaitSeed()();
  }

  /**
   * Keeps the chosen strain, so the text is searched within it.
   */
  protected search(keyword: string): void {
    this.text.set(keyword);
    this.isNarrowed.set(false);
    void this.models.change({}, { isQuiet: true });
  }

  /**
   * Unlike `search`, this leaves the narrowing alone: the strain is applied within the models that
   * the opener asked for.
   */
  protected btnClick(strain: string): void {
    this.strain.set(strain);
    void this.models.change({}, { isQuiet: true });
  }

  protected clear(): void {
    this.strain.set('');
    this.chosen.set([]);
    // Comes last because it also reloads the list, and the strain must be reset by then. An
    // initial keyword from the opener isn't restored.
    this.search('');
  }

  protected async select(model: VehicleModelRow): Promise<void> {
    // With `multi` a tap only ticks or unticks the code, and the page stays open. The price rule
    // below applies to a single choice.
    if (this.multi()) return this.toggle(model.vehicle_vno ?? '');
    if (this.isContract() && !(await this.maySell(model))) return;
    await this.leave({ value: model });
  }

  /**
   * Codes stay in the order of choice. From A, B a tap on A leaves B, and a second tap on A gives
   * B, A.
   */
  private toggle(code: string): void {
    this.chosen.update((codes) =>
      codes.includes(code) ? codes.filter((other) => other !== code) : [...codes, code],
    );
  }

  private async maySell(model: VehicleModelRow): Promise<boolean> {
    const answer = await this.work.ask(async () => {
      // A tap may come before the rules have arrived. They are then requested here, and the check
      // waits for them.
      const { sys_options } = this.rules.value() ?? (await this.contracts.initData('post'));
      // Only this exact value demands a lowest price. Any other value, or a missing option, lets
      // every model pass.
      if (sys_options?.['VEHICLE_MIN_SALE_PRICE_CONTROL'] !== '不允许') return true;
      // A `price_sale` of "120000" passes without a request. With 0, null, undefined or text that
      // isn't a number the comparison is false, and the catalogue is asked.
      return Number(model.price_sale) > 0 || this.catalogue.hasLowestPrice(model, this.contract());
    });
    if (answer && !answer.result) this.toasts.show('该车型未维护最低限价，不能选择');
    // No answer counts as a refusal, but without the message, because nothing was found out about
    // the price.
    return !!answer?.result;
  }
}
