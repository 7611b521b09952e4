/*
 * Turns a stock row into the labelled facts shown for a vehicle. The status picks an ordered list
 * of labels, and each label then finds its reader in a table. Conversions have no reader there,
 * since they may yield no fact at all or one that can be tapped.
 */
import { groupDigits } from '../number/amounts';
import { isGiven } from '../server/records';
import type { VehicleMode, VehicleStockRow } from './vehicle-stock';

export interface VehicleFact {
  label: string;
  value: string;
  /** A tap opens the vehicle's conversion items. */
  isOpen?: boolean;
}

const day = (time: string | null | undefined) => time?.slice(0, 10);
const whole = (amount: number | null | undefined) => groupDigits(amount, 0);

/**
 * Each label in the lists below needs an entry here, except 改装信息. The keys are typed as plain
 * strings, so a misspelt label compiles and fails only when it is called.
 */
const values: Record<string, (vehicle: VehicleStockRow) => string | null | undefined> = {
  车辆名称: (vehicle) => vehicle.vehicle_name,
  车型类型: (vehicle) => vehicle.vehicle_kind_meaning,
  VIN: (vehicle) => vehicle.vehicle_vin,
  站点: (vehicle) => vehicle.station_name,
  车辆成本: (vehicle) => whole(vehicle.vehicle_cost),
  最低限价: (vehicle) => whole(vehicle.vehicle_sale_price_reference),
  销售价格: (vehicle) => whole(vehicle.vehicle_price),
  品系: (vehicle) => vehicle.vehicle_strain,
  监控到期日期: (vehicle) => day(vehicle.future_pay_date),
  计划交车日期: (vehicle) => day(vehicle.plan_deliver_time),
  实际交车日期: (vehicle) => day(vehicle.real_deliver_time),
  销账状态: (vehicle) => (isGiven(vehicle.write_off_flag) ? '已销账' : '未销账'),
  客户名称: (vehicle) => vehicle.customer_name,
  销售员: (vehicle) => vehicle.seller,
  购车方式: (vehicle) => vehicle.buy_type_meaning,
  有效起始日期: (vehicle) => day(vehicle.start_date),
  有效结束日期: (vehicle) => day(vehicle.end_date),
  合格证领取时间: (vehicle) => day(vehicle.certificate_time),
};

const what = ['车辆名称', '车型类型', 'VIN', '站点', '改装信息', '车辆成本', '最低限价'];
const who = ['客户名称', '销售员', '购车方式'];
/**
 * The order of labels is the order on the page.
 */
const sets: Record<string, readonly string[]> = {
  未订购: [...what, '品系', '合格证领取时间'],
  已订购: [
    ...what,
    ...['销售价格', '品系', '监控到期日期', '销账状态', '计划交车日期'],
    ...who,
    '合格证领取时间',
  ],
  已出库: [
    ...what,
    ...['销售价格', '品系', '监控到期日期', '计划交车日期', '实际交车日期', '销账状态'],
    ...who,
    '合格证领取时间',
  ],
  在途: ['VIN', '品系', '改装信息', '最低限价', '有效起始日期', '有效结束日期'],
};
/**
 * Used for a missing status and for those without a list of their own, such as 退货出库.
 */
const otherwise = [
  ...['VIN', '站点', '改装信息', '最低限价', '销售价格', '品系', '计划交车日期', '实际交车日期'],
  ...who,
  '合格证领取时间',
];

/** The facts that are shown of a vehicle, which depend on its status. */
export function vehicleFacts(vehicle: VehicleStockRow, type?: VehicleMode): VehicleFact[] {
  const status = vehicle.realStatus ?? '';
  // `hasOwn` keeps a status that happens to be named like an inherited member, such as
  // "constructor", from being taken for a list.
  const labels = Object.hasOwn(sets, status) ? sets[status] : otherwise;
  // The certificate date is dropped unless the type is "stock", so also when no type is passed.
  return labels
    .filter((label) => label !== '合格证领取时间' || type === 'stock')
    .flatMap((label): VehicleFact[] => {
      // This must come before the lookup in `values`, which would find no function for this label.
      if (label === '改装信息') return conversionFact(vehicle, status);
      // A vehicle on its way shows its `underpan_no` under the VIN label if it has one, and
      // otherwise falls through to the VIN itself.
      if (status === '在途' && label === 'VIN' && vehicle.underpan_no)
        return [{ label, value: vehicle.underpan_no }];
      if (status === '在途' && label === '品系') return [{ label, value: vehicle.vehicle_strain || '未知' }];
      return [{ label, value: values[label](vehicle) ?? '' }];
    });
}

/** For an ordered vehicle, this also tells what the conversions cost, or that there are none. */
function conversionFact({ conversion_status, modified_fee }: VehicleStockRow, status: string): VehicleFact[] {
  const isOrdered = status === '已订购';
  // Vehicles that aren't ordered get an empty value, but the fact can still be tapped. For an
  // ordered one, a fee of 7200.5 reads "7,200.5".
  if (isGiven(conversion_status))
    return [{ label: '改装信息', value: isOrdered ? groupDigits(modified_fee, 2, 0) : '', isOpen: true }];
  // The empty list makes `flatMap` leave the fact out altogether.
  return isOrdered ? [{ label: '改装信息', value: '未改装' }] : [];
}
