import { missingFields, type FormField } from '../form/form-field';
import { roundTo, toCents, toNumber } from '../number/amounts';
import { isSameValue } from '../select/options';
import type { PickerColumn } from '../select/select-columns';

/** A business document that isn't fully paid. A request sends it back with all the fields that the server gave it. */
export interface PaymentDocumentEntry {
  entry_id: string | number;
  document_type?: string | null;
  document_no?: string | null;
  /** The amount still open; in a request, the amount asked for. */
  left_real?: string | number | null;
  summary?: string | null;
  station_id?: string | number | null;
  /** The code of a request type. */
  amount_type?: string | number | null;
}

export interface PaymentRequestInitData {
  payer?: string | null;
  requestTypes?: readonly { code: number; meaning: string }[] | null;
  /** Subtypes of the request types; `settle_type` is the code of the request type. */
  detailTypes?: readonly { type_id: string | number; type_name: string; settle_type: number }[] | null;
}

/** A payment as the form holds it. */
export interface PaymentRequestForm {
  payer?: string | null;
  objectId?: string;
  objectNo?: string | null;
  objectName?: string | null;
  accountBank?: string | null;
  accountNo?: string | null;
  /** The chosen request type and its detail type, joined by a blank. */
  requestTypeValue?: string;
  /** The type that the business documents give, shown in place of a choice. */
  requestTypeName?: string;
  requestAmount?: string | number;
  arapTime?: string;
  remark?: string;
  chargeDetail?: readonly PaymentDocumentEntry[];
}

/** The request types that can be chosen; the others come with business documents only. */
const allowRequestType = [60, 80, 90];

export function requestTypeColumns({ requestTypes, detailTypes }: PaymentRequestInitData): PickerColumn[] {
  return [
    {
      options: (requestTypes ?? [])
        .filter(({ code }) => allowRequestType.includes(code))
        .map(({ code, meaning }) => ({ text: meaning, value: String(code) })),
    },
    {
      options: (detailTypes ?? []).map(({ type_id, type_name, settle_type }) => ({
        text: type_name,
        value: String(type_id),
        parentVal: String(settle_type),
      })),
    },
  ];
}

/** Servers store cents. An amount that needs no rounding stays as it came. */
function inCents(amount: PaymentDocumentEntry['left_real']): PaymentDocumentEntry['left_real'] {
  const rounded = roundTo(2, toNumber(amount));
  return rounded === toNumber(amount) ? amount : rounded;
}

/** The amount and the type follow the business documents; what was chosen or typed before is forgotten. */
export function withEntries(
  form: PaymentRequestForm,
  chargeDetail: readonly PaymentDocumentEntry[],
): PaymentRequestForm {
  const cents = chargeDetail.reduce((total, entry) => total + toCents(entry.left_real), 0);
  return { ...form, chargeDetail, requestAmount: cents / 100, requestTypeValue: '' };
}

/** A request with business documents has the type of the last one. */
export function requestTypeName(
  { chargeDetail }: PaymentRequestForm,
  { requestTypes }: PaymentRequestInitData,
): string | undefined {
  const type = chargeDetail?.at(-1)?.amount_type;
  return requestTypes?.find(({ code }) => isSameValue(code, type))?.meaning;
}

/** What further business documents must have in common with those of the request. */
export function entryFilter({ objectId, objectNo, objectName, chargeDetail }: PaymentRequestForm) {
  const last = chargeDetail?.at(-1);
  return {
    objectId,
    objectNo,
    objectName,
    stationId: last?.station_id ?? '',
    amountType: last?.amount_type ?? '',
  };
}
export type PaymentEntryFilter = Partial<ReturnType<typeof entryFilter>>;

/** The message that tells the user what is still missing. */
export function missingInput(
  fields: readonly FormField<PaymentRequestForm>[],
  form: PaymentRequestForm,
): string | undefined {
  const missing = missingFields(fields, form);
  if (missing.length) return `${missing.join(',')} 是必填项,点击录入完整`;
  if (form.chargeDetail?.length) return undefined;
  if (!chosenType(form).requestType) return '请选择请款类型';
  return toCents(form.requestAmount) ? undefined : '请输入请款金额';
}

/** A "0" means that no type is chosen. */
function chosenType({ requestTypeValue = '' }: PaymentRequestForm) {
  const [requestType, detailType] = requestTypeValue.split(' ').map((part) => (part === '0' ? '' : part));
  if (!requestType) return {};
  return detailType ? { requestType, detailType } : { requestType };
}

/** The request as the server wants it. `fileUrls` holds the names of the uploaded files. */
export function buildPaymentRequest(form: PaymentRequestForm, fileUrls: string) {
  return {
    ...form,
    requestTypeValue: undefined,
    requestTypeName: undefined,
    ...chosenType(form),
    requestAmount: roundTo(2, toNumber(form.requestAmount)),
    chargeDetail: form.chargeDetail?.map((entry) => ({ ...entry, left_real: inCents(entry.left_real) })),
    fileUrls,
  };
}
