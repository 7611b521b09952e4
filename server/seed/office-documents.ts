/*
 * Builds sample documents that wait for approval, with the content that each form shows. Content
 * comes in two shapes: plain named columns, with rows in chargeDetail, or a board, which is a
 * titled tree of labelled items. The two longest samples have functions of their own. Everything
 * is built anew on each call, so the dates are relative to the day of that call.
 */
import type { OfficeDocument } from '../dealership/company';
import type { JsonRecord } from '../dealership/json';
import { onDay } from './turns';

/**
 * The status is left out, so whoever stores these documents has to supply it.
 */
interface SeededDocument extends Omit<OfficeDocument, 'status'> {
  /** Names of the files that the document refers to. */
  files?: string[];
}

/**
 * A labelled value on a board. The value may be a number or text, and callers may spread the
 * result to add more, such as the colour of a negative difference.
 */
const property = (label: string, value: unknown) => ({ itemType: 'Property', label, value });
/**
 * For a file, the label is its plain name and the value its path. In the samples the path is
 * 'Uploads/', the document number and the name, joined without a separator, as in
 * 'Uploads/BG2600000007补充协议.txt'.
 */
const attachment = (label: string, value: string) => ({ itemType: 'Attachment', label, value });
/**
 * Boards and nested items take their title as an object, not as a bare string.
 */
const titled = (title: string) => ({ title });

/** One document of each form that approvers get, the newest last. */
export function waitingDocuments(): SeededDocument[] {
  // Amounts are written out by hand and must be kept in step with their rows: in the first
  // document 2 * 6800 + 25000 gives 38600, which appears both as amountTotal and as totPrice. The
  // same holds for file names, which occur in files and again in fileUrls, joined with semicolons,
  // or in attachment items. Not every form has an amount: one uses documentAmount instead of
  // amountTotal, and others have neither.
  return [
    {
      moduleId: 351010,
      documentNo: 'ZC2600000012',
      amountTotal: 38600,
      content: {
        totPrice: 38600,
        totPlanQuantity: 3,
        totPisQuantity: 0,
        totStopQuantity: 0,
        statusMean: '未执行',
        supplierName: '徐州鑫达物资贸易有限公司',
        remark: '展厅办公设备更新。\n旧设备转给城东服务站使用。',
        chargeDetail: [
          {
            statusMean: '未执行',
            assetsKindName: '办公设备',
            assetsName: '笔记本电脑',
            planQuantity: 2,
            planPrice: 6800,
            unit: '台',
          },
          {
            statusMean: '未执行',
            assetsKindName: '办公设备',
            assetsName: '会议平板',
            planQuantity: 1,
            planPrice: 25000,
            unit: '台',
          },
        ],
      },
    },
    {
      moduleId: 102025,
      documentNo: 'BG2600000007',
      documentAmount: 386000,
      files: ['补充协议.txt'],
      content: { board: contractChange() },
    },
    {
      moduleId: 355526,
      documentNo: 'YD2600000044',
      amountTotal: 2360.5,
      content: {
        board: {
          docTitle: titled('上装移调报销'),
          fields: [
            property('报销人', '王强'),
            property('报销金额', 2360.5),
            property('移调路线', '徐州市铜山区至济宁市梁山县'),
            { ...property('报销差额', -139.5), valueColour: '#c00' },
            property('备注', '含过路费和燃油费'),
          ],
        },
      },
    },
    {
      moduleId: 102410,
      documentNo: 'QD2600000019',
      content: {
        outStationName: '城东服务站',
        inStationName: '总部展厅',
        warehouseName: '总部整车库',
        remark: '客户周六来店看车',
        chargeDetail: [
          {
            warehouseName: '城东整车库',
            vehicleVno: 'YH-4250560',
            vehicleVin: 'LTESTYH4250560001',
            vehicleCost: 352000,
          },
          {
            warehouseName: '城东整车库',
            vehicleVno: 'SY-3310430',
            vehicleVin: 'LTESTSY3310430002',
            vehicleCost: 318500,
          },
        ],
      },
    },
    {
      moduleId: 355520,
      documentNo: 'CL2600000052',
      files: ['发票.png', '情况说明.txt'],
      amountTotal: 1500.8,
      content: {
        reimburseAmount: 1500.8,
        reimburseTime: onDay(-1),
        reimbursementMode: 20,
        remark: '送车上门途中更换轮胎',
        fileUrls: '发票.png;情况说明.txt',
        chargeDetail: [
          {
            chargeName: '送车费',
            chargeAmount: 1500.8,
            reimbursementDifference: 300.3,
            vehicleVin: 'LTESTYH4250560001',
            vehicleName: '铜山建国运输有限公司',
          },
        ],
      },
    },
    {
      moduleId: 101003,
      documentNo: 'CG2600000026',
      amountTotal: 1056000,
      files: ['订车计划.txt'],
      ...purchaseOrder(),
    },
    {
      moduleId: 359030,
      documentNo: 'TY2600000118',
      files: ['活动方案.txt', '场地.png'],
      content: {
        board: {
          docTitle: titled('通用审批'),
          fields: [
            property(
              '申请事由',
              '与两家物流园联合举办秋季试驾活动，预计到场客户八十人。\n需要试驾车三台、场地一天。',
            ),
            property('申请人', '欧阳建国'),
            property(
              '申请主题',
              '关于与徐州市铜山区、济宁市梁山县物流园联合举办秋季重卡试驾及老客户答谢活动的申请',
            ),
            property('审批类型', '市场活动'),
            property('申请日期', onDay(0).slice(0, 10)),
            property('内部编号', 'SC-118'),
            {
              itemType: 'Subobject',
              label: '附件',
              docTitle: titled('附件'),
              fields: [
                attachment('活动方案.txt', 'Uploads/TY2600000118活动方案.txt'),
                attachment('场地.png', 'Uploads/TY2600000118场地.png'),
                // An entry of the file list without a file.
                attachment('', 'Uploads/TY2600000118'),
              ],
            },
          ],
        },
      },
    },
  ];
}

/** A document whose detail tables are nested three levels deep. */
function contractChange(): JsonRecord {
  // Each vehicle is itself an item in the list of vehicles and has the VIN as its label. Its
  // fields hang directly on the item, but the conversion details sit one step deeper, in the board
  // of a Label item. Code that walks the tree therefore has to follow both fields and board.
  const vehicle = (vin: string, price: number) => ({
    itemType: 'Subobject',
    label: vin,
    docTitle: titled('车辆'),
    fields: [
      property('车型', 'YH-4250560'),
      property('车辆单价', price),
      {
        itemType: 'Label',
        label: '改装明细',
        board: {
          docTitle: titled('改装'),
          fields: [property('项目', '加装尿素箱'), property('项目成本', 2600)],
        },
      },
    ],
  });
  // The path to the deepest table is the list of vehicles, then one vehicle, then its conversion.
  // The list names its title detailBoardTitle, while the vehicles in it use docTitle. A Label
  // without a board is just a line of text between the fields. Two vehicles at 193000 make up the
  // contract amount of 386000.
  return {
    docTitle: titled('销售合同变更'),
    fields: [
      property('合同单号', 'HT10005'),
      property('变更原因', '客户增加一台车，原车加装尿素箱'),
      property('合同金额', 386000),
      { itemType: 'Label', label: '以下为变更后的内容' },
      attachment('补充协议.txt', 'Uploads/BG2600000007补充协议.txt'),
      {
        itemType: 'Subobject',
        label: '车辆明细',
        detailBoardTitle: titled('车辆明细'),
        fields: [vehicle('LTESTYH4250560001', 193000), vehicle('LTESTYH4250560003', 193000)],
      },
    ],
  };
}

/**
 * Supplies both content and reference, which the caller spreads into the document. The caller's
 * amountTotal repeats the total given here.
 */
function purchaseOrder(): Pick<OfficeDocument, 'content' | 'reference'> {
  // The content holds only the remark and the file name; the order, its conversions and the
  // figures per station are in reference. Three vehicles at 352000 give the total of 1056000. The
  // station figures vary with the index: order_qty runs 4, 3, 2 and on_way_qty 0, 1, 2, while
  // stock_qty is 5, 6 and then null, so a missing stock figure occurs too. Some conversions have
  // no supplier or no remark.
  return {
    content: { remark: '四季度备货', fileUrls: '订车计划.txt' },
    reference: {
      order: {
        create_time: onDay(0),
        order_type_meaning: '备货订单',
        vehicle_vno: 'YH-4250560',
        color: '中国红',
        vehicle_quantity: 3,
        purchase_price: 352000,
        purchase_price_tot: 1056000,
        expect_date: onDay(30),
        customer_name: '铜山建国运输有限公司',
        seller: '王强',
        vehicle_price: 386000,
        deposit: 20000,
        sign_time: onDay(-3),
        plan_deliver_time: onDay(40),
        bulletin_no: 'ZZ4250',
        vehicle_weight: 25000,
        curb_weight: 8800,
        tyre_model: '12R22.5',
        people_number: 2,
        engine: '560马力',
        delivery_address: '总部展厅',
        remark: '四季度备货',
      },
      conversions: [
        { item_name: '加装尿素箱', item_cost: 2600, supplier_name: '徐州恒通汽车改装有限公司', remark: null },
        { item_name: '铝合金油箱', item_cost: 4200.5, supplier_name: null, remark: '客户指定' },
      ],
      stations: ['总部展厅', '城东服务站', '机场路新站'].map((station_name, index) => ({
        station_name,
        order_qty: 4 - index,
        on_way_qty: index,
        stock_qty: index === 2 ? null : 5 + index,
        intention_qty_by: 6 + index,
        intention_qty_cy: 3,
        intention_qty_ccy: 1,
        sale_qty_ssy: 2,
        sale_qty_sy: 4 + index,
        sale_qty_by: 1,
        sale_qty_hby: 3,
        sale_qty_hcy: 5,
        sale_qty_hccy: 2,
      })),
    },
  };
}
