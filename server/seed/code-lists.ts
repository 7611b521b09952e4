import type {
  BaseOtherRecord,
  CodeMeaning,
  CrmConstants,
  CustomerBaseData,
} from '../../src/domain/customer/code-lists';

/** Industries by their groups. */
const industries = {
  公路运输: ['煤炭运输', '钢材运输', '集装箱运输', '冷链运输', '快递快运', '危化品运输'],
  工程建设: ['渣土运输', '混凝土搅拌', '砂石骨料', '道路施工'],
  市政环卫: ['垃圾清运', '道路清扫', '洒水抑尘'],
  农林牧渔: ['粮食运输', '绿通运输', '活畜运输'],
};

/** Industries in two levels: the groups are the rows without a parent. */
export const professions: BaseOtherRecord[] = Object.entries(industries).flatMap(
  ([group, members], index) => {
    const id = String((index + 1) * 100);
    return [
      { id, code: group, meaning: group },
      ...members.map((meaning, offset) => {
        const own = String(Number(id) + offset + 1);
        return { id: own, parentId: id, code: meaning, meaning };
      }),
    ];
  },
);

const leaves = professions.filter((profession) => profession.parentId);

/** Codes that are their own meaning: records of these columns hold the text itself. */
function coded(...meanings: string[]): CodeMeaning[] {
  return meanings.map((meaning) => ({ code: meaning, meaning }));
}

/** How soon a lead may buy. */
export const intentLevels = ['H', 'A', 'B', 'C', 'N', '失效'];

export const crmConstants: CrmConstants = {
  // The first six industries have no `sort_no`.
  profession: leaves.map(({ code, meaning }, index) => ({
    code,
    meaning,
    sort_no: index < 6 ? '' : String(index),
  })),
  customer_kind: coded('车辆终端', '二级站点', '挂靠公司', '改装厂'),
  object_property: coded('一般客户', '战略客户', '大客户'),
};

export const crmBaseData: CustomerBaseData = {
  profession: leaves.map((profession) => profession.meaning),
  customerSource: ['来店', '来电', '朋友介绍', '老客户介绍', '展会', '网络', '扫街拜访'],
  certificateType: ['身份证', '统一社会信用代码', '营业执照', '军官证', '护照'],
  objectProperty: ['一般客户', '战略客户', '大客户'],
  distance: ['100公里以内', '100至300公里', '300至800公里', '800公里以上'],
  workingCondtion: ['高速', '国道', '山区', '工地', '港口'],
  visitorLevel: ['80%以上', '50%至80%', '50%以下'],
  reason: ['价格', '车型不符', '贷款未通过', '购买竞品', '暂不购车'],
  purpose: ['需求了解', '报价', '试驾', '合同洽谈', '售后回访'],
  visitMode: ['电话', '上门', '到店', '微信', '短信'],
  vehicleColor: [
    { dataId: '1', data: '红色系' },
    { dataId: '11', parentId: '1', data: '中国红' },
    { dataId: '12', parentId: '1', data: '珊瑚红' },
    { dataId: '2', data: '蓝色系' },
    { dataId: '21', parentId: '2', data: '宝石蓝' },
    { dataId: '3', data: '白色' },
  ],
  subjectMatter: [{ data: '煤炭' }, { data: '砂石' }, { data: '百货' }, { data: '钢材' }],
  deliveryLocus: [{ data: '本地提车' }, { data: '厂家提车' }, { data: '送车上门' }],
  baseVehicleName: [
    { id: '1', commonType: '车辆品系', commonName: '牵引车' },
    { id: '11', parentId: '1', commonType: '车辆名称', commonName: '6×4 牵引车' },
    { id: '12', parentId: '1', commonType: '车辆名称', commonName: '4×2 牵引车' },
    { id: '2', commonType: '车辆品系', commonName: '自卸车' },
    { id: '21', parentId: '2', commonType: '车辆名称', commonName: '8×4 自卸车' },
  ],
  vehicleStrain: [{ vehicleStrain: '远航' }, { vehicleStrain: '山岳' }, { vehicleStrain: '城际' }],
  buyType: { 现款: '5', 按揭消贷: '10', 融资消贷: '20', 一证贷: '30' },
  visitAddr: { 客户单位: '10', 展厅: '20', 其他: '30' },
};

/** What a payment is for. */
export const paymentRequestTypes = [
  { code: 10, meaning: '预付款' },
  { code: 20, meaning: '应收款' },
  { code: 25, meaning: '配件订金' },
  { code: 30, meaning: '其他应收' },
  { code: 35, meaning: '应收保证金' },
  { code: 38, meaning: '应收备用金' },
  { code: 40, meaning: '其他收入' },
  { code: 60, meaning: '预付款' },
  { code: 65, meaning: '采购预付款' },
  { code: 70, meaning: '应付款' },
  { code: 75, meaning: '采购定金' },
  { code: 80, meaning: '其他应付' },
  { code: 85, meaning: '应付保证金' },
  { code: 88, meaning: '应付备用金' },
  { code: 90, meaning: '其他支出' },
];

/** Subdivisions that some of the request types have. */
export const paymentDetailTypes = [
  { type_id: 11, type_name: '整车采购', settle_type: 60 },
  { type_id: 12, type_name: '配件采购', settle_type: 60 },
  { type_id: 21, type_name: '运费', settle_type: 70 },
  { type_id: 31, type_name: '代收保险费', settle_type: 80 },
  { type_id: 32, type_name: '上牌代办费', settle_type: 80 },
];
