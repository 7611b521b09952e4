/*
 * Checks the drawn overview as text, from contract records through `earningsOfGroups` to the
 * component's HTML. `draw` builds a contract with one group, and `rowsOf` reduces its table to one
 * line of text per row.
 */
import { TestBed } from '@angular/core/testing';
import { emptyContract } from '@app/domain/contract/contract-by-group';
import type { Cell, GroupOverview } from '@app/domain/contract/contract-row';
import { earningsOfGroups } from '@app/domain/contract/group-earnings';
import { ContractOverviewComponent } from './contract-overview';

/**
 * One of the two vehicles has an empty VIN, which is why the second test expects 1 for 配车台数.
 */
function draw(overviewInfo: GroupOverview[], lines: [kind: string, income: Cell][]): HTMLElement {
  const overview = TestBed.createComponent(ContractOverviewComponent);
  const [earnings] = earningsOfGroups({
    ...emptyContract,
    vehicleGroupList: [{ group_id: 'g1', vehicle_vno: 'YH-1', vehicle_quantity: 5, can_use_qty: 0 }],
    vehicleDetailList: [[{ vehicle_vin: 'L1' }, { vehicle_vin: '' }]],
    overviewInfo,
    vehicleSaleItemDetails: [lines.map(([item_type, income]) => ({ item_type, item_name: '项', income }))],
  });
  overview.componentRef.setInput('formValues', earnings);
  overview.detectChanges();
  return overview.nativeElement as HTMLElement;
}

/**
 * Drops the last two cells, cost and profit. Counting from the end works for rows with and without
 * a leading kind cell.
 */
const rowsOf = (element: HTMLElement) =>
  [...element.querySelectorAll('tbody tr')].map((row) =>
    [...row.children]
      .slice(0, -2)
      .map(({ textContent }) => textContent)
      .join(' '),
  );

// The second case mixes the order on purpose. 12.5 and null add up to 12.5, displayed as 13元; the
// contract total is 10012.5, displayed as 1.00万. The loan's 5 stays out of it, and 别的 gets no row.
test.each<[string, [string, Cell][], string[]]>([
  ['a vehicle alone', [['车辆', 9999]], ['车辆 项 9999元', '小计 9999元', '合同总计 9999元']],
  [
    'every kind, in whatever order they come',
    [
      ['消贷', 5],
      ['代收代付', '12.5元'],
      ['别的', 1],
      ['车辆', 10000],
      ['代收代付', null],
    ],
    [
      '车辆 项 1.00万',
      '小计 1.00万',
      '代收代付 项 12.5元',
      '项 0元',
      '小计 13元',
      '合同总计 1.00万',
      '消贷 项 5元',
      '消贷总计 5元',
    ],
  ],
  ['a loan alone', [['消贷', -800]], ['消贷 项 -800元', '消贷总计 -800元']],
])('income is added up by kind: %s', (_, lines, rows) => {
  expect(rowsOf(draw([], lines))).toEqual(rows);
});

// The record of g2 comes first, so the figures must be found by group id, not by position.
test('a group shows its own figures, or empty ones if it has none', () => {
  const known = draw([{ group_id: 'g2' }, { group_id: 'g1', 合同收入: '123456' }], []).textContent;
  for (const figure of [
    'YH-1',
    '合同收入：12.35万',
    '订购台数：5',
    '可用资源：0台',
    '配车台数：1',
    '暂无数据',
  ])
    expect(known).toContain(figure);
  expect(draw([], []).textContent).toMatch(/订购台数： *订金：0元 *可用资源： *配车台数： */);
});
