/*
 * Tests how `Settings` combines stored values with the defaults: what it rejects, in which order a
 * merge puts records, and that callers get copies. The tests write through `set` and read back,
 * and those that need an empty store at the start clear localStorage first.
 */
import { TestBed } from '@angular/core/testing';
import { DashboardDefaults, type DashboardApp } from './dashboard-defaults';
import { SettingKeys } from './setting-keys';
import { Settings } from './settings';

const apps = SettingKeys.DASHBOARD.APPS;
const shown = (list: DashboardApp[]) => list.map((app) => app.title + (app.enable ? '' : ' off')).join(' ');

// Titles are the match field. 旧应用 matches no default, so it stays first and the five defaults
// follow; a text or `[null]` doesn't fit the default list, so it is replaced as a whole before
// merging.
test.each([
  ['nothing', undefined, '客户 意向客户 合同 报表 审批'],
  [
    'the user’s own order',
    [
      { title: '审批', enable: false },
      { title: '客户', enable: true },
    ],
    '审批 off 客户 意向客户 合同 报表',
  ],
  ['an unknown tile', [{ title: '旧应用', enable: true }], '旧应用 客户 意向客户 合同 报表 审批'],
  ['something else', 'text', '客户 意向客户 合同 报表 审批'],
  ['a broken list', [null], '客户 意向客户 合同 报表 审批'],
])('with %s stored, the apps are completed from the defaults', async (_, stored, expected) => {
  localStorage.clear();
  const settings = TestBed.inject(Settings);
  // Without a stored value nothing is written, so the read falls back to the defaults.
  if (stored) await settings.set(apps, stored);
  expect(shown(await settings.getWithMerge<DashboardApp[]>(apps, 'title'))).toBe(expected);
});

test('a stored app keeps its values, and missing ones come from the defaults', async () => {
  const settings = TestBed.inject(Settings);
  await settings.set(apps, [{ title: '合同', enable: false, icon: 'own.png' }]);
  // The stored record comes first because the unmatched defaults are appended after it.
  const [contract] = await settings.getWithMerge<DashboardApp[]>(apps, 'title');
  expect(contract).toMatchObject({ enable: false, icon: 'own.png', popedom: '80107020' });
});

// Elements are checked against the first default element, and null is refused explicitly, since
// its `typeof` is also "object".
test.each([{ calendar: true }, 'text', [null], ['日程'], null])(
  '%j isn’t a list of summaries, so the defaults are used',
  async (stored) => {
    const settings = TestBed.inject(Settings);
    const notices = SettingKeys.DASHBOARD.NOTICE;
    await settings.set(notices, stored);
    expect(await settings.get(notices)).toEqual(DashboardDefaults.notices);
  },
);

test('a page that changes a default doesn’t change it for other pages', async () => {
  localStorage.clear();
  const settings = TestBed.inject(Settings);
  (await settings.get<DashboardApp[]>(apps))[0].enable = false;
  expect((await settings.get<DashboardApp[]>(apps))[0].enable).toBe(true);
  // The rejection is a plain string and not an Error, hence `toBe`.
  await expect(settings.get('none')).rejects.toBe('没有找到设置:none');
});
