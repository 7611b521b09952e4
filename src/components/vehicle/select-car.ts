/*
 * Lets the user tick vehicles from a paged stock list and hands the ticked ones back to the
 * opener. The list is loaded by a condition that starts as the opener's filter and can be replaced
 * in a popover. Before a vehicle joins the choice, its conversion signature is compared with that
 * of a reference vehicle: the group's first one with an id, or else the first one chosen here.
 * Signatures are kept by vehicle id, so a repeated comparison needs no new request.
 */
import { Component, computed, inject, input, linkedSignal, signal, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { ListLoader } from '@app/core/lists/list-loader';
import { injectLeave, PageOpener } from '@app/core/navigation/page-opener';
import { Api } from '@app/core/server/api';
import { Toasts } from '@app/core/ui/toasts';
import { Work } from '@app/core/ui/work';
import { VehicleCatalogue } from '@app/core/vehicle/vehicle-catalogue';
import type { DeliveryRow } from '@app/domain/contract/contract-row';
import {
  conversionSignature,
  type OptionalVehicleFilter,
  type StockVehicle,
} from '@app/domain/vehicle/vehicle-choices';
import { shortVin } from '@app/domain/vehicle/vehicle-no';
import { LongList } from '../page/long-list';
import { openFilter } from '../page/open-filter';
import { PickerFrame } from '../picker/picker-frame';
import { VehicleScreeningComponent } from './vehicle-screening';

/**
 * Chooses vehicles in stock for a vehicle group of a contract. All vehicles of a group must have the same conversions.
 */
@Component({
  selector: 'select-car',
  imports: [IonButton, IonFooter, IonToolbar, LongList, PickerFrame],
  templateUrl: './select-car.html',
  styleUrl: './select-car.scss',
})
export class SelectCarComponent implements OnInit {
  private readonly api = inject(Api);
  private readonly catalogue = inject(VehicleCatalogue);
  private readonly pages = inject(PageOpener);
  private readonly toasts = inject(Toasts);
  private readonly work = new Work();
  readonly leave = injectLeave<StockVehicle[]>();

  readonly filter = input.required<OptionalVehicleFilter>();
  /** The vehicles that the group already has. */
  readonly vehicleDetail = input<readonly DeliveryRow[]>([]);
  /**
   * Limits only the vehicles chosen on this page. Those in `vehicleDetail` aren't counted against
   * it.
   */
  readonly vehicleQuantity = input(1);
  /** The VINs of vehicles in the contract's other groups. They can't be chosen. */
  readonly taken = input<readonly unknown[]>([]);

  /**
   * Writable, so that the popover's choice can replace the opener's filter. A new value of the
   * input would replace that choice in turn.
   */
  private readonly condition = linkedSignal(() => this.filter());
  protected readonly vehicles = new ListLoader(
    (pageNo, keyword) => this.catalogue.inStock(this.condition(), keyword, pageNo),
    (vehicle: StockVehicle) => vehicle.vehicle_id,
  );
  /** The chosen vehicles, in the order of choice. They stay chosen while a search hides them. */
  protected readonly customerList = signal<readonly StockVehicle[]>([]);
  /**
   * The group's first vehicle that comes from stock. A vehicle whose VIN was typed has no id, so its conversions are
   * unknown.
   */
  private readonly matchedId = computed(() =>
    String(this.vehicleDetail().find((row) => row.vehicle_id)?.vehicle_id ?? ''),
  );
  /**
   * Holds promises and not results, so two ticks in quick succession share one request for the
   * same vehicle.
   */
  private readonly signatures = new Map<string, Promise<string>>();

  protected readonly colours: Partial<Record<string, string>> = {
    订单: 'good',
    在途: 'way',
    在库: 'warning',
    已出库: 'bad',
  };

  /**
   * Asks for the reference signature ahead of time, so that the first tick only has to wait for
   * the signature of its own vehicle.
   */
  ngOnInit(): void {
    // If this fails, the first tick requests it again.
    if (this.matchedId()) this.signatureOf(this.matchedId()).catch(this.api.defaultCatchHandler);
  }

  protected isChosen({ vehicle_id }: StockVehicle): boolean {
    return this.customerList().some((other) => other.vehicle_id === vehicle_id);
  }

  /**
   * A vehicle is closed if its VIN is already in use, or if the number is reached. With a quantity
   * of 2 and two vehicles chosen, the other rows close, but the two chosen ones stay open so that
   * they can be unticked.
   */
  protected isClosed(vehicle: StockVehicle): boolean {
    const taken = [...this.vehicleDetail().map((row) => row.vehicle_vin), ...this.taken()];
    if (taken.map(shortVin).includes(shortVin(vehicle.vehicle_vin))) return true;
    return !this.isChosen(vehicle) && this.customerList().length >= this.vehicleQuantity();
  }

  private signatureOf(vehicleId: string): Promise<string> {
    const known = this.signatures.get(vehicleId);
    if (known) return known;
    const asked = this.catalogue.conversionsOf(vehicleId).then(conversionSignature);
    this.signatures.set(vehicleId, asked);
    // A failed request is forgotten, so the next call asks again. The caller still sees the
    // failure, because it gets `asked` itself.
    asked.catch(() => this.signatures.delete(vehicleId));
    return asked;
  }

  protected async select(vehicle: StockVehicle, event: Event): Promise<void> {
    // With nothing chosen yet, the vehicle stands in for the first one. If the group has no
    // reference either, both signatures below come from the same id and are equal, so the first
    // choice sets the standard for the later ones.
    const [first = vehicle] = this.customerList();
    if (this.isChosen(vehicle))
      return this.customerList.update((rows) =>
        rows.filter((other) => other.vehicle_id !== vehicle.vehicle_id),
      );
    const answer = await this.work.ask(async () => {
      const [own, wanted] = await Promise.all([
        this.signatureOf(vehicle.vehicle_id),
        this.signatureOf(this.matchedId() || first.vehicle_id),
      ]);
      return own === wanted;
    });
    if (answer?.result) return this.customerList.update((rows) => [...rows, vehicle]);
    // The input has changed its own state by now, while `customerList` stays as it was, so the
    // tick is taken back by hand. The message follows only if the signatures were really compared.
    (event.target as HTMLInputElement).checked = false;
    if (answer) this.toasts.show('该车辆改装信息与已配车信息不同,故不能选择 ');
  }

  protected save(): Promise<void> {
    return this.leave({ value: [...this.customerList()] });
  }

  protected async presentPopover(): Promise<void> {
    const condition = await openFilter(this.pages, VehicleScreeningComponent, this.condition());
    if (!condition) return;
    // Must come before `change`, since the loader reads the condition when it loads. The vehicles
    // chosen so far are kept.
    this.condition.set(condition);
    await this.vehicles.change();
  }
}
