/*
 * Builds the field descriptions of the customer form; the fields appear in the order of the
 * returned array. The standings are a fixed list, while the other choices are derived from the two
 * answers passed in. Two flags adapt the form to its surroundings: one adds the address book
 * button, the other unlocks the maintainer.
 */
import { peopleOutline } from 'ionicons/icons';
import { customerStandings, type CrmConstants, type CustomerBaseData } from '@app/domain/customer/code-lists';
import type { SentCustomer } from '@app/domain/customer/customer-document';
import type { FormField } from '@app/domain/form/form-field';
import { toOptions } from '@app/domain/select/options';
import { derive, type Answer } from '@app/domain/server/answer';

/** The fields that a customer must have before contracts can be made with him. */
export const requiredLabels = {
  object_name: '客户姓名',
  short_name: '客户简称',
  province: '省',
  city: '市',
  area: '区',
  address: '详细地址',
  mobile: '联系电话',
  object_property: '客户地位',
  customer_kind: '客户类别',
  profession: '客户行业',
  customer_source: '客户来源',
};

/**
 * The fields with `isRequired` cover the same keys as `requiredLabels`, where province, city and
 * area are three entries but here share one region field. A change to one of the two lists needs
 * the same change in the other.
 */
export function recordFields(
  crmConst: Answer<CrmConstants>,
  baseData: Answer<CustomerBaseData>,
  { hasAddressBook, skipLevel }: { hasAddressBook: boolean; skipLevel: boolean },
): FormField<SentCustomer>[] {
  const standings = toOptions(customerStandings);
  // An answer without `customer_kind` counts as an empty list, so `map` can't fail on undefined.
  // Only the meaning of each entry goes into the options.
  const kinds = derive(crmConst, ({ customer_kind = [] }) =>
    toOptions(customer_kind.map(({ meaning }) => meaning)),
  );
  // The names of the lists differ from the field keys: `customer_source` takes its options from
  // `customerSource`, and `certificate_type` from `certificateType`. A list that the data lacks
  // gives no options.
  const listed = (list: 'profession' | 'customerSource' | 'certificateType') =>
    derive(baseData, (data) => toOptions(data[list] ?? []));
  return [
    {
      kind: 'text',
      key: 'object_name',
      label: '客户姓名',
      isRequired: true,
      action: hasAddressBook ? { icon: peopleOutline, label: '通讯录' } : undefined,
    },
    { kind: 'text', key: 'short_name', label: '客户简称', isRequired: true },
    {
      kind: 'region',
      key: 'province',
      keys: ['province', 'city', 'area'],
      label: '省市区',
      otherNames: ['省', '市', '区'],
      isRequired: true,
    },
    { kind: 'text', key: 'address', label: '详细地址', isRequired: true },
    { kind: 'text', key: 'linkman', label: '联系人' },
    { kind: 'phone', key: 'mobile', label: '联系电话', isRequired: true },
    { kind: 'select', key: 'object_property', label: '客户地位', isRequired: true, options: standings },
    { kind: 'select', key: 'customer_kind', label: '客户类别', isRequired: true, options: kinds },
    { kind: 'select', key: 'profession', label: '客户行业', isRequired: true, options: listed('profession') },
    {
      kind: 'select',
      key: 'customer_source',
      label: '客户来源',
      isRequired: true,
      options: listed('customerSource'),
    },
    { kind: 'picker', key: 'introducer_name', label: '介绍人' },
    { kind: 'select', key: 'certificate_type', label: '证件类型', options: listed('certificateType') },
    { kind: 'text', key: 'certificate_no', label: '证件号码' },
    { kind: 'picker', key: 'maintenance_name', label: '维系人', isReadonly: !skipLevel },
    { kind: 'text', key: 'remark', label: '备注' },
  ];
}
