/*
 * Describes the rows of the customer form as data, in two groups that the edit page shows as
 * separate panels. The functions hold no state: whatever depends on the phone, the user's rights
 * or the code lists comes in as a parameter. Options are derived from answers that may still be on
 * their way. The edit page also uses the same descriptions to look for missing values when it
 * saves, so `isRequired` and `label` matter beyond the display.
 */
import { peopleOutline } from 'ionicons/icons';
import type { CrmConstants, CustomerBaseData } from '@app/domain/customer/code-lists';
import type { SentCustomer } from '@app/domain/customer/customer-document';
import type { EditedCustomer } from '@app/domain/customer/edited-customer';
import type { FormField } from '@app/domain/form/form-field';
import { derive, type Answer } from '@app/domain/server/answer';
import { toOptions } from '@app/domain/select/options';
import { dayInYears, today } from '@app/domain/time/days';

/**
 * Keys are limited to the columns that are sent, plus `customerTag`, which belongs only to the
 * edited form. A misspelt key therefore fails to compile.
 */
type Field = FormField<SentCustomer & Pick<EditedCustomer, 'customerTag'>>;

/** Who the customer is, and where. */
export function identityFields(crmConst: Answer<CrmConstants>, hasAddressBook: boolean): Field[] {
  // The list defaults to empty if the answer lacks it. The meaning of a kind, and not a code, is
  // what becomes the option.
  const kinds = derive(crmConst, ({ customer_kind = [] }) =>
    toOptions(customer_kind.map((kind) => kind.meaning)),
  );
  // The region row stands for three columns at once: `key` names the row, and `keys` lists what it
  // covers. `location_address` must keep its key, because the edit page opens the map for exactly
  // that one. Without an address book the name row simply has no button.
  return [
    {
      kind: 'text',
      key: 'object_name',
      label: '客户名称',
      isRequired: true,
      action: hasAddressBook ? { icon: peopleOutline, label: '通讯录' } : undefined,
    },
    { kind: 'text', key: 'linkman', label: '联系人' },
    { kind: 'phone', key: 'mobile', label: '联系电话', isRequired: true },
    { kind: 'select', key: 'customer_kind', label: '客户类别', isRequired: true, options: kinds },
    {
      kind: 'region',
      key: 'province',
      keys: ['province', 'city', 'area'],
      label: '定位信息',
      otherNames: ['省', '市', '区'],
      isRequired: true,
    },
    {
      kind: 'text',
      key: 'location_address',
      label: '定位地址',
      placeholder: '定位地址',
      isContinued: true,
      action: { icon: 'assets/imgs/locate.svg', label: '定位' },
    },
    { kind: 'text', key: 'address', label: '详细地址', isContinued: true },
  ];
}

/** How the customer relates to the dealership, and when he is visited next. */
export function relationFields(baseData: Answer<CustomerBaseData>, mayChooseMaintainer: boolean): Field[] {
  // Sources and certificates come from the same answer, so one request fills both selections.
  const sources = derive(baseData, ({ customerSource = [] }) => toOptions(customerSource));
  const certificates = derive(baseData, ({ certificateType = [] }) => toOptions(certificateType));
  // `customerTag` is one row for `object_property` and `profession`, and its key selects the tag
  // picker in the edit page. The maintainer is read-only unless the caller grants the choice. The
  // range of the planned visit is worked out when the function runs, so it stays fixed until the
  // fields are built again.
  return [
    {
      kind: 'picker',
      key: 'customerTag',
      keys: ['object_property', 'profession'],
      label: '客户标签',
      isRequired: true,
      placeholder: '点击选择客户地位和行业',
    },
    { kind: 'select', key: 'customer_source', label: '客户来源', isRequired: true, options: sources },
    { kind: 'picker', key: 'introducer_name', label: '介绍人' },
    {
      kind: 'picker',
      key: 'maintenance_name',
      label: '维系人',
      placeholder: '点击录入',
      isReadonly: !mayChooseMaintainer,
      isAlwaysOpen: true,
    },
    { kind: 'date', key: 'plan_back_time', label: '计划跟进', min: today(), max: dayInYears(3) },
    { kind: 'text', key: 'short_name', label: '客户简称' },
    { kind: 'select', key: 'certificate_type', label: '证件类型', options: certificates },
    { kind: 'text', key: 'certificate_no', label: '证件号码' },
  ];
}
