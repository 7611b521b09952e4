import { isSameValue } from '../select/options';
import { answerOf } from '../select/yes-or-no';
import { changeOf, type CustomerChange, type RetainedVehicle } from './customer-aggregate';

/** The vehicle as a form shows it, at its age of today. */
export function vehicleToEdit(vehicle: Partial<RetainedVehicle>): Partial<RetainedVehicle> {
  return {
    ...vehicle,
    vehicle_age: vehicle.real_age ?? vehicle.vehicle_age,
    is_our_purchase: answerOf(vehicle.is_our_purchase)?.value,
    is_zel_vehicle: answerOf(vehicle.is_zel_vehicle)?.value,
  };
}

/** A vehicle in its first year was bought this year, and so was one of age 0. */
export function purchaseYear(age: RetainedVehicle['vehicle_age'], year = new Date().getFullYear()): number {
  return Math.min(year, year - Number(age) + 1);
}

/**
 * What the form sends; `stored` is undefined for a new vehicle. If the user left the age alone, the stored age and year
 * are sent.
 */
export function changeOfVehicle(
  customer_id: string,
  vehicle: Partial<RetainedVehicle>,
  stored?: RetainedVehicle,
): CustomerChange {
  const { self_id, is_our_purchase, vehicle_name, is_zel_vehicle, vehicle_count, vehicle_age } = vehicle;
  const isSameAge = stored && isSameValue(vehicle_age, vehicleToEdit(stored).vehicle_age);
  return changeOf(customer_id, {
    customer_retain_vehicle_overview: [
      {
        opCode: stored ? 'UPDATE' : 'CREATE',
        self_id,
        is_our_purchase,
        vehicle_name,
        is_zel_vehicle,
        vehicle_count,
        vehicle_age: isSameAge ? stored.vehicle_age : vehicle_age,
        vehicle_purchase_year: isSameAge ? stored.vehicle_purchase_year : purchaseYear(vehicle_age),
        customer_id,
      },
    ],
  });
}
