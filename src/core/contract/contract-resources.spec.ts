/*
 * Tests how vehicle models are looked up for groups, and how a class without an endpoint fails,
 * with a fake `Api`.
 */
import type { Api } from '../server/api';
import { VehicleModelCtrl } from './contract-resources';

test('each vehicle group has the record of its model', async () => {
  const post = vi
    .fn()
    .mockResolvedValue({ data: [{ selfId: 12, detailConfig: '双油箱' }, { selfId: '11' }] });
  const models = new VehicleModelCtrl({ post } as unknown as Api);
  const groups = [{ vno_id: 11 }, { vno_id: "o'k" }, {}, { vno_id: '12' }];
  // The numeric 12 comes back as text, so it matches the group's '12'; the group without an id is
  // left out of the query.
  expect(await models.listFor(groups)).toEqual([
    { selfId: '11' },
    {},
    {},
    { selfId: '12', detailConfig: '双油箱' },
  ]);
  expect(post).toHaveBeenCalledExactlyOnceWith('/Contract/Contract_getVehicleList.action', {
    jsonData: `{"selfId__in":"('11','o''k','12')"}`,
    pageNo: 1,
    pageSize: 999,
  });
  // With no ids left, `listFor` doesn't ask the server.
  expect(await models.listFor([{}])).toEqual([{}]);
});

test('a class without an endpoint can not be changed', async () => {
  // An empty `Api` is enough, since `getUrl` throws before `post` can be called.
  const models = new VehicleModelCtrl({} as Api);
  await expect(models.create({ selfId: '1' })).rejects.toThrow(
    "Unknown url with Class 'Vehicle' create method",
  );
});
