import { stationOptions } from '../company/station-options';
import { buildSelectColumns } from './select-columns';

test('stations and their departments become two linked columns', () => {
  const departments = [
    { unit_id: '71', unit_name: '销售部', default_station: '1' },
    { unit_id: '72', unit_name: '财务部', default_station: null },
  ];
  expect(
    buildSelectColumns(stationOptions([{ stationId: '1', stationName: '城东站' }], departments as never)),
  ).toEqual([
    {
      name: 'col-0',
      options: [
        { text: '全部站点', value: '' },
        { text: '城东站', value: '1' },
      ],
    },
    {
      name: 'col-1',
      parentCol: 'col-0',
      options: [
        { text: '全部部门', value: '', parentVal: '' },
        { text: '财务部', value: '72', parentVal: '' },
        { text: '全部部门', value: '', parentVal: '1' },
        { text: '销售部', value: '71', parentVal: '1' },
      ],
    },
  ]);
});
