import type { ContractInfo, ContractMode, DeliveryRow, VehicleGroup } from './contract-row';
import { saleContractDetailFields, saleContractFields, saleContractGroupFields } from './sent-columns';

/** The server's tables hold null for an empty value. */
function emptyToNull(value: unknown): unknown {
  return !value || (Array.isArray(value) && !value.length) ? null : value;
}

function take(columns: readonly string[], source: object): object {
  const held = new Map(Object.entries(source));
  return Object.fromEntries(columns.map((column) => [column, emptyToNull(held.get(column))]));
}

export function saleContractRecord(source: ContractInfo, mode: ContractMode): ContractInfo {
  return {
    ...take(saleContractFields, source),
    opCode: mode === 'add' ? 'CREATE' : 'UPDATE',
    contract_no: source.contract_no || 'NewId',
    document_no: source.document_no || 'NewId',
    appointed_time: source.appointed_time,
    status: source.status || 10,
    status_meaning: source.status_meaning || '制单中',
  };
}

export function saleContractGroupRecord(source: VehicleGroup): VehicleGroup {
  return {
    ...take([...saleContractGroupFields, 'transport_routes'], source),
    opCode: source.opCode ?? 'UPDATE',
    is_contain_insurance_cost: source.is_contain_insurance_cost || false,
  };
}

/** One vehicle to deliver. */
export function saleContractDetailRecord(source: DeliveryRow): DeliveryRow {
  return {
    ...take(saleContractDetailFields, source),
    opCode: source.opCode ?? 'UPDATE',
    contract_no: source.contract_no || 'NewId',
    delay_deliver_reason: source.delay_deliver_reason,
    deliver_address: source.deliver_address || '二级展场',
    approve_status: source.approve_status || 0,
    is_contain_insurance_cost: source.is_contain_insurance_cost || false,
  };
}
