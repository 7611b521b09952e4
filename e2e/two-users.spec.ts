/*
 * Checks that people who change the same record at the same time don't undo each other's work. For
 * customers, leads, vehicles and follow-ups, the colleague's change is written straight into the
 * tables while the form is open, and the form is then saved. For contracts, two phones edit side
 * by side and the order of saving varies; the later one is refused once, gets the newest contract
 * and saves again. The last test enters the same things on two phones of one seller. What was
 * stored is read from the tables.
 */
import type { Dealership } from '../server/dealership/dealership';
import type { Tables } from '../server/dealership/tables';
import { expect, storedLogin, test, type Phone } from './phone';

const name = '济宁志强商贸有限公司';

interface Case {
  record: string;
  /**
   * Runs again for each look at the record, so the check still holds if a save puts a new row in
   * place of the old one.
   */
  find: (tables: Tables) => Record<string, unknown> | undefined;
  open: (phone: Phone) => Promise<void>;
  /** Values that the record has at the beginning. */
  given?: Record<string, unknown>;
  /** Values that a colleague stores while the form is open. After that, `type` enters the user's own. */
  theirs: Record<string, unknown>;
  type: (phone: Phone) => Promise<void>;
  /**
   * What the table must hold after the save. It can differ in type from what was typed: 7 is typed
   * as text but stored as a number. No column may be in `theirs` with another value, because the
   * final check lets `ours` win and the colleague's value would go unchecked.
   */
  ours: Record<string, unknown>;
  /** Whether the form asks for a confirmation before it saves. */
  asks?: boolean;
}

/**
 * The same customer stands under a different column in each table, so the column is given first
 * and the test for a row comes out of it.
 */
const ofCustomer = (column: string) => (row: Record<string, unknown>) => row[column] === 'c1003';
const alter = async (phone: Phone) => {
  await phone.tap('修改');
  await expect(phone.page.getByRole('button', { name: '保存' })).toBeVisible();
};

const cases: Case[] = [
  {
    record: 'a customer',
    find: ({ interested_customers }) => interested_customers.find(ofCustomer('object_id')),
    open: async (phone) => {
      await phone.tap('更多');
      await phone.tap('编辑详情');
    },
    theirs: { mobile: '13911112222', customer_type: 40 },
    type: (phone) => phone.fill('客户简称', '志强'),
    ours: { short_name: '志强' },
  },
  {
    record: 'a lead',
    find: ({ presell_visitors }) => presell_visitors.find(ofCustomer('visitor_id')),
    open: async (phone) => {
      await phone.page.getByRole('tab', { name: '意向线索' }).click();
      await phone.page.locator('customer-leads button.card').first().click();
      await phone.page
        .locator('page-customer-intention-clue-detail')
        .getByRole('button', { name: '更多' })
        .click();
      await alter(phone);
    },
    theirs: { vehicle_price: 371000, remark: '要红色' },
    type: (phone) => phone.fill('意向台数', '7'),
    ours: { purpose_quantity: 7 },
    asks: true,
  },
  {
    record: 'a vehicle that the customer runs',
    find: (tables) => tables.customer_retain_vehicle_overview.find(ofCustomer('customer_id')),
    open: async (phone) => {
      await phone.page.getByRole('tab', { name: '保有车辆' }).click();
      await phone.page.locator('customer-vehicles ion-item').first().click();
      await alter(phone);
    },
    theirs: { vehicle_count: 12 },
    type: (phone) => phone.fill('车辆名称', '远航 600 牵引车'),
    ours: { vehicle_name: '远航 600 牵引车' },
  },
  {
    record: 'a follow-up',
    // The form opens with two pictures and the colleague then removes 门头.png. Saving a change to
    // the text must not bring it back.
    find: ({ presell_visitors_back }) => presell_visitors_back.find(({ back_id }) => back_id === 'b-visited'),
    open: async (phone) => {
      await phone.page.getByRole('tab', { name: '跟进动态' }).click();
      await phone.tap('客户试驾后比较满意，等贷款方案。');
      await alter(phone);
    },
    given: { img_urls: '门头.png;现场.png' },
    theirs: { back_way: '上门拜访', checker: '赵秀英', checker_id: 'u4002', img_urls: '现场.png' },
    type: (phone) => phone.fill('跟进内容', '客户要两台'),
    ours: { back_content: '客户要两台' },
  },
];

for (const { record, find, open, given, theirs, type, ours, asks } of cases) {
  test(`two people change ${record}, and both changes stand`, async ({ phone, page, north }) => {
    Object.assign(find(north.company.tables)!, given);
    await phone.remember({ 'Api:LoginUser': storedLogin(north, '1001') });
    await phone.open('/#/customer-index');
    await phone.tap('我的客户');
    await page.getByText(name).click();
    await open(phone);
    // This has to come after `open`, when the form already holds the old values, and before 保存.
    // Any earlier, the form would simply load the colleague's values and nothing would collide.
    Object.assign(find(north.company.tables)!, theirs);
    await type(phone);
    await phone.tap('保存');
    if (asks) await page.locator('ion-alert').getByRole('button', { name: '保存' }).click();
    // The button goes when the form closes, so the tables are read only after the save is through.
    await expect(page.getByRole('button', { name: '保存' })).toHaveCount(0);
    expect(find(north.company.tables)).toMatchObject({ ...theirs, ...ours });
  });
}

/** A contract for two vehicles, neither of which has been assigned yet. */
const contractNo = 'HT19001';
const contractOf = ({ company }: Dealership) =>
  company.tables.vehicle_sale_contracts.find((row) => row['contract_no'] === contractNo)!;

async function alterContract(phone: Phone, north: Dealership, userNo: string): Promise<void> {
  await phone.remember({ 'Api:LoginUser': storedLogin(north, userNo) });
  await phone.open('/#/contract-list');
  await phone.page.locator('contract-list-item', { hasText: contractNo }).click();
  await phone.page.getByRole('button', { name: '更多' }).click();
  await phone.tap('修改合同');
}

/**
 * Picks the first vehicle that can still be ticked and leaves it unsaved, so the caller has to tap
 * 保存. One 换车 button means that one of the two places in the contract is filled.
 */
async function findVehicle(phone: Phone): Promise<void> {
  const { page } = phone;
  await page.locator('page-contract-detail').getByRole('button', { name: '配车' }).first().click();
  await page.locator('select-car').getByRole('checkbox', { disabled: false }).first().click();
  await phone.tap('确认');
  await expect(page.getByRole('button', { name: '换车' })).toHaveCount(1);
}

const sellerChanges: [string, (phone: Phone) => Promise<void>][] = [
  [
    'one paper less',
    async (phone) => {
      await phone.tap('删除发票.png');
      await phone.page.locator('ion-alert').getByRole('button', { name: '确定' }).click();
    },
  ],
  ['one vehicle less', (phone) => phone.fill('数量', '1')],
  [
    'another model',
    async ({ page }) => {
      await page.locator('form-panel').getByRole('button', { name: '车型' }).click();
      await page.locator('vehicle-selector').getByText('YH-4250560').click();
      await expect(page.locator('vehicle-selector')).toHaveCount(0);
    },
  ],
];

for (const [change, make] of sellerChanges) {
  for (const isSellerFirst of [true, false]) {
    test(`a seller changes his contract to ${change} ${isSellerFirst ? 'before' : 'after'} a colleague saves a vehicle that he has found`, async ({
      phone,
      otherPhone,
      north,
    }) => {
      const { tables } = north.company;
      contractOf(north)['file_urls'] = '发票.png;合同.png';
      await alterContract(phone, north, '1001');
      await phone.page.getByRole('button', { name: '车型信息' }).click();
      await alterContract(otherPhone, north, '9001');
      await make(phone);
      await findVehicle(otherPhone);
      // Both phones now have unsaved changes based on the same contract. Whoever is second
      // therefore saves against a state that the first has replaced.
      const [first, second] = isSellerFirst ? [phone, otherPhone] : [otherPhone, phone];
      await first.tap('保存');
      await first.sees('保存成功');
      await second.tap('保存');
      await second.sees('合同已被他人修改，已载入最新内容');
      await second.tap('保存');
      await second.sees('保存成功');

      expect(contractOf(north)['file_urls']).toBe(
        change === 'one paper less' ? '合同.png' : '发票.png;合同.png',
      );
      const ofContract = (row: Record<string, unknown>) => row['contract_no'] === contractNo;
      const group = tables.vehicle_sale_contract_detail_groups.find(ofContract)!;
      const rows = tables.vehicle_sale_contract_detail.filter(ofContract);
      expect(rows).toHaveLength(Number(group['vehicle_quantity']));
      const vins = rows.map((row) => row['vehicle_vin']).filter(Boolean);
      // A vehicle found for the old model can't serve a contract that has already been changed to
      // another. So when the seller saves that change first, the colleague's vehicle is dropped
      // and none is left; in the other five cases one remains.
      const isFound = change !== 'another model' || !isSellerFirst;
      expect(vins).toHaveLength(isFound ? 1 : 0);
      const models = tables.vehicles.filter(({ vehicle_vin }) => vins.includes(vehicle_vin));
      for (const { vno_id } of models) expect(vno_id).toBe(group['vno_id']);
    });
  }
}

test('what a seller enters on two phones is sold once', async ({ phone, otherPhone, north }) => {
  const { tables } = north.company;
  const ofContract = (row: Record<string, unknown>) => row['contract_no'] === contractNo;
  // Counted beforehand, because the contract may have charges already and just one may be added.
  const charges = tables.vehicle_sale_contract_charge_groups.filter(ofContract).length;
  for (const own of [phone, otherPhone]) {
    await alterContract(own, north, '1001');
    const { page } = own;
    await page.getByRole('button', { name: '车型信息' }).click();
    await own.fill('数量', '3');
    // Leaving the field lets the new quantity take effect, so that `last()` below finds the order
    // number of the third vehicle.
    await page.getByRole('textbox', { name: '数量' }).blur();
    await page.getByRole('textbox', { name: '订单号' }).last().fill('DD3');
    await page
      .locator('charge-section', { hasText: '费用明细' })
      .getByRole('button', { name: '增加' })
      .click();
    await page.getByRole('checkbox', { name: '北斗安装费' }).click();
    await own.tap('确定');
  }
  await phone.tap('返回');
  await phone.page.locator('ion-alert').getByRole('button', { name: '保存', exact: true }).click();
  await otherPhone.tap('保存');
  await otherPhone.sees('保存成功');

  await phone.page.locator('contract-list-item', { hasText: contractNo }).click();
  await phone.page.getByRole('button', { name: '更多' }).click();
  await phone.tap('修改合同');
  // The entries kept when leaving come back into a contract that has since got the same ones from
  // the other phone. They must be matched, not added again: still three vehicles, and one new
  // charge instead of two.
  await phone.sees('请核对后再保存');
  await phone.tap('保存');
  await phone.sees('保存成功');
  expect(tables.vehicle_sale_contract_detail.filter(ofContract)).toHaveLength(3);
  expect(tables.vehicle_sale_contract_charge_groups.filter(ofContract)).toHaveLength(charges + 1);
});
