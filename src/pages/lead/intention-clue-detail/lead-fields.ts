/*
 * Builds the rows of the lead form, in their order on the page, from the code lists and the
 * read-only state. The page computes them again when either changes and checks the same rows for
 * missing values before a save.
 */
import type { CustomerBaseData } from '@app/domain/customer/code-lists';
import type { FormField } from '@app/domain/form/form-field';
import type { EditedLead } from '@app/domain/lead/edited-lead';
import { intentLevelOptions } from '@app/domain/lead/intent-window';
import { codeOptions, toOptions, type Option } from '@app/domain/select/options';
import { dayInYears, today } from '@app/domain/time/days';

type Field = FormField<EditedLead>;

/** The rows of a lead's form. A row whose options haven't been loaded yet is left out. */
export function leadFields(baseData: CustomerBaseData, isReadonly: boolean): Field[] {
  // Shared by the purchase date and the planned follow-up: from today to three years ahead. The
  // date of the lead itself has no limits.
  const days = { min: today(), max: dayInYears(3) };
  // A read-only form shows the bare value of a level in place of its usual option.
  const levels = isReadonly ? toOptions(intentLevelOptions.map(({ value }) => value)) : intentLevelOptions;
  // Gives a list of one row or of none, so that the results can be spread below. Only missing
  // options drop the row; an empty list still gives one.
  const select = (key: keyof EditedLead, label: string, options?: readonly Option[], isRequired = false) =>
    options ? [{ kind: 'select', key, label, options, isRequired } satisfies Field] : [];
  // Passes a missing list on as undefined, which is how `select` knows to leave the row out.
  const texts = (list?: readonly string[]) => list && toOptions(list);

  // The colour is a picker, not a select, so its row has a check of its own. The page opens the
  // choice from the same `vehicleColor` list, and without that there would be nothing to pick
  // from.
  return [
    { kind: 'text', key: 'object_name', label: '客户名称', isReadonly: true },
    { kind: 'date', key: 'visit_time', label: '线索日期' },
    { kind: 'date', key: 'plan_purchase_time', label: '预购日期', ...days },
    { kind: 'select', key: 'intent_level', label: '意向级别', options: levels, isRequired: true },
    { kind: 'picker', key: 'vehicle_vno', label: '意向车型', isRequired: true },
    { kind: 'text', key: 'vehicle_strain', label: '车辆品系', isReadonly: true },
    { kind: 'text', key: 'short_name_vno', label: '车型简称', isReadonly: true },
    { kind: 'text', key: 'horsepower', label: '马力段' },
    ...(baseData.vehicleColor
      ? [{ kind: 'picker', key: 'vehicle_color', label: '意向颜色', isRequired: true } satisfies Field]
      : []),
    { kind: 'number', key: 'purpose_quantity', label: '意向台数', isRequired: true },
    { kind: 'number', key: 'vehicle_price', label: '价格' },
    ...select('buy_type', '购车方式', baseData.buyType && codeOptions(baseData.buyType), true),
    ...select('subject_matter', '标的物', texts(baseData.subjectMatter?.map(({ data }) => data))),
    { kind: 'text', key: 'transport_routes', label: '线路' },
    ...select('distance', '运距', texts(baseData.distance)),
    ...select('working_condition', '工况', texts(baseData.workingCondtion)),
    ...select('visitor_level', '成交概率', texts(baseData.visitorLevel), true),
    { kind: 'date', key: 'plan_back_time', label: '计划跟进日期', isRequired: true, ...days },
    { kind: 'select', key: 'visit_way', label: '是否到店', options: toOptions(['是', '否']) },
    { kind: 'area', key: 'remark', label: '备注', placeholder: '' },
  ];
}
