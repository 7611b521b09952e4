import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import type { FormField } from '@app/domain/form/form-field';
import type { NewPlan } from '@app/domain/follow-up/planned-follow-ups';
import { toOptions } from '@app/domain/select/options';
import { derive, type Answer } from '@app/domain/server/answer';

/** What is planned for a follow-up, whether of a customer or of a lead. */
export function planFields(baseData: Answer<CustomerBaseData>) {
  return {
    day: {
      kind: 'date',
      key: 'planBackTime',
      label: '计划跟进日期',
      otherNames: ['计划跟进时间'],
      placeholder: '点击选择计划跟进日期',
      max: '2099-12-31',
      isRequired: true,
    },
    purpose: {
      kind: 'select',
      key: 'backPurpose',
      label: '跟进目的',
      placeholder: '点击选择跟进目的',
      options: derive(baseData, ({ purpose = [] }) => toOptions(purpose)),
    },
    way: {
      kind: 'select',
      key: 'backWay',
      label: '跟进方式',
      placeholder: '点击选择跟进方式',
      options: derive(baseData, ({ visitMode = [] }) => toOptions(visitMode)),
    },
  } as const satisfies Record<string, FormField<NewPlan>>;
}
