import { locateOutline } from 'ionicons/icons';
import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import type { FollowUpRecord } from '@app/domain/customer/customer-aggregate';
import type { SentFollowUp } from '@app/domain/follow-up/follow-up-form';
import type { FormField } from '@app/domain/form/form-field';
import { toOptions } from '@app/domain/select/options';
import { yesOrNo } from '@app/domain/select/yes-or-no';

/** A follow-up with the name of its customer. */
export type ShownFollowUp = FollowUpRecord & { object_name?: string | null };

/** `object_name` and `check_result` are shown, but can't be changed. */
type Field = FormField<SentFollowUp & Pick<ShownFollowUp, 'object_name' | 'check_result'>>;

const choose = '点击选择';
const lastDay = '2099-12-31';

/** What was done. The form shows the photos below these fields. */
export function visitFields({ visitMode = [] }: CustomerBaseData = {}): Field[] {
  return [
    { kind: 'text', key: 'object_name', label: '客户名称', isReadonly: true },
    { kind: 'date', key: 'plan_back_time', label: '计划跟进', max: lastDay, placeholder: choose },
    { kind: 'text', key: 'back_purpose', label: '跟进目的', isReadonly: true },
    {
      kind: 'select',
      key: 'back_way',
      label: '跟进方式',
      isRequired: true,
      options: toOptions(visitMode),
      placeholder: choose,
    },
    { kind: 'area', key: 'back_content', label: '跟进内容', placeholder: '点击录入' },
  ];
}

export function placeFields(isReadonly: boolean): Field[] {
  return [
    { kind: 'date', key: 'real_back_time', label: '跟进日期', max: lastDay, placeholder: choose },
    {
      kind: 'text',
      key: 'location_address',
      label: '地址',
      placeholder: '点击录入',
      action: isReadonly ? undefined : { icon: locateOutline, label: '选择地点' },
    },
  ];
}

/** Who did the follow-up, who checks it and with what result, and whether there will be another one. */
export function furtherFields({ is_continue_back, check_result }: FollowUpRecord): Field[] {
  const next: Field = {
    kind: 'date',
    key: 'next_back_time',
    label: '下次跟进',
    isRequired: true,
    max: lastDay,
    placeholder: choose,
  };
  const result: Field = { kind: 'text', key: 'check_result', label: '检查结果', isReadonly: true };
  return [
    { kind: 'text', key: 'backer', label: '跟进人', placeholder: '点击录入' },
    {
      kind: 'select',
      key: 'is_continue_back',
      label: '继续跟进',
      options: yesOrNo,
      placeholder: choose,
    },
    ...(is_continue_back === true ? [next] : []),
    { kind: 'picker', key: 'checker', label: '检查人', placeholder: choose },
    ...(check_result ? [result] : []),
  ];
}
