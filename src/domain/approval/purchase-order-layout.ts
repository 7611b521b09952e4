/*
 * Holds, as constant data without logic, how a vehicle purchase order is presented for approval.
 * The layout extends the general approval layout with the fields outlined for each conversion and
 * with titled sections, which here hold either labelled fields or tables of quantities. An entry
 * pairs a column name with the title shown for it, and sets a type such as `date` or `money` only
 * where one is needed.
 */
import type { ApprovalFieldConfig, ApprovalLayout } from './field-config';

/** A field of the order or of one of its conversions. */
export type PurchaseOrderField = Pick<ApprovalFieldConfig, 'fieldName' | 'title'> &
  Partial<Pick<ApprovalFieldConfig, 'type'>>;

/** Quantities of each station. */
export interface ReferenceTable {
  /**
   * Not unique within a section: two tables below are both titled "环比销量(按车型简称)" and differ only in
   * their columns, so a title can't serve as a key.
   */
  title: string;
  /**
   * `fieldName` is a plain string here, so a misspelt column name still compiles.
   */
  columns: readonly { title: string; fieldName: string }[];
}

/**
 * `title` and `summary` come from `ApprovalLayout`. The interface itself isn't exported; other
 * modules get at it through the type of `purchaseOrderLayout`.
 */
interface PurchaseOrderLayout extends ApprovalLayout {
  /** The fields that are shown of each conversion. */
  outline: readonly PurchaseOrderField[];
  sections: readonly {
    title: string;
    /**
     * Absent where a section has only tables, so a reader must allow for undefined. The type would
     * also accept a section with both members or with neither.
     */
    fields?: readonly PurchaseOrderField[];
    tables?: readonly ReferenceTable[];
  }[];
}

/**
 * A column name identifies a field only within its own part: `vehicle_quantity` is titled "申请采购"
 * in the summary but "购买数量" among the customer's fields, and `remark` occurs in four places. The
 * columns of the monthly tables stand in order of time: intentions run from this month onwards,
 * the first sales table runs up to this month, and the second starts at the same month of last
 * year.
 */
export const purchaseOrderLayout: PurchaseOrderLayout = {
  title: '车辆采购订单',
  summary: [
    { fieldName: 'user_name', title: '申请人' },
    { fieldName: 'create_time', title: '申请时间', type: 'date' },
    { fieldName: 'order_type_meaning', title: '订单类型' },
    { fieldName: 'vehicle_vno', title: '车型' },
    { fieldName: 'color', title: '颜色' },
    { fieldName: 'vehicle_quantity', title: '申请采购' },
    { fieldName: 'purchase_price', title: '开票价', type: 'money' },
    { fieldName: 'purchase_price_tot', title: '订单总金额', type: 'money' },
    { fieldName: 'expect_date', title: '期望交期', type: 'date' },
    { fieldName: 'customer_name', title: '客户名称' },
    { fieldName: 'bulletin_no', title: '公告型号' },
    { fieldName: 'delivery_address', title: '交货地点' },
    { fieldName: 'remark', title: '备注' },
  ],
  outline: [
    { fieldName: 'item_name', title: '项目' },
    { fieldName: 'item_cost', title: '预估成本', type: 'money' },
    { fieldName: 'supplier_name', title: '供应商' },
    { fieldName: 'remark', title: '备注' },
  ],
  sections: [
    {
      title: '客户信息',
      fields: [
        { fieldName: 'customer_name', title: '客户名称' },
        { fieldName: 'seller', title: '销售员' },
        { fieldName: 'vehicle_price', title: '销售价' },
        { fieldName: 'vehicle_quantity', title: '购买数量' },
        { fieldName: 'deposit', title: '已收定金' },
        { fieldName: 'sign_time', title: '订单日期', type: 'date' },
        { fieldName: 'plan_deliver_time', title: '计划交车', type: 'date' },
        { fieldName: 'remark', title: '备注' },
      ],
    },
    {
      title: '公告信息',
      fields: [
        { fieldName: 'bulletin_no', title: '公告型号' },
        { fieldName: 'vehicle_weight', title: '总质量' },
        { fieldName: 'curb_weight', title: '整备质量' },
        { fieldName: 'registration_tonnage', title: '吨位' },
        { fieldName: 'container_size', title: '货箱外尺寸' },
        { fieldName: 'container_inside_size', title: '货箱内尺寸' },
        { fieldName: 'tyre_model', title: '轮胎型号' },
        { fieldName: 'tread', title: '轮距' },
        { fieldName: 'leaf_spring_number', title: '钢片弹簧片数' },
        { fieldName: 'people_number', title: '准乘人数' },
        { fieldName: 'engine', title: '发动机' },
        { fieldName: 'delivery_address', title: '交货地点' },
        { fieldName: 'remark', title: '备注' },
      ],
    },
    {
      title: '参考数据',
      tables: [
        {
          title: '可用资源(未售资源)',
          columns: [
            { title: '订单', fieldName: 'order_qty' },
            { title: '在途', fieldName: 'on_way_qty' },
            { title: '在库', fieldName: 'stock_qty' },
          ],
        },
        {
          title: '意向量(按车型简称)',
          columns: [
            { title: '本月', fieldName: 'intention_qty_by' },
            { title: '次月', fieldName: 'intention_qty_cy' },
            { title: '次次月', fieldName: 'intention_qty_ccy' },
          ],
        },
        {
          title: '环比销量(按车型简称)',
          columns: [
            { title: '上上月', fieldName: 'sale_qty_ssy' },
            { title: '上月', fieldName: 'sale_qty_sy' },
            { title: '本月', fieldName: 'sale_qty_by' },
          ],
        },
        {
          title: '环比销量(按车型简称)',
          columns: [
            { title: '去年本月', fieldName: 'sale_qty_hby' },
            { title: '去年次月', fieldName: 'sale_qty_hcy' },
            { title: '去年次次月', fieldName: 'sale_qty_hccy' },
          ],
        },
      ],
    },
  ],
};
