import { PopedomCodes } from '../../src/domain/account/popedom-codes';
import { AvatarStorage } from '../avatars';
import type { Company, StaffMember } from '../dealership/company';
import { emptyTables } from '../dealership/tables';
import { seedApprovals } from './approvals';
import { seedContracts, seedLoanBudgets } from './contracts';
import { seedCustomers, seedRelatedObjects, seedUsers } from './sales';
import { seedCustomerStory } from './customer-story';
import { seedFarCustomers } from './far-customers';
import { seedFinance } from './finance';
import { seedLeads } from './leads';
import { seedParts, seedRepairs } from './parts';
import { seedPastSales } from './past-sales';
import { seedStock } from './stock';
import { seedStockTakings } from './stock-takings';

/** Every code of the table, for someone who may do everything. */
const allCodes = codesOf(PopedomCodes);

const salesCodes = [
  PopedomCodes.Crm.MyCustomer,
  PopedomCodes.Crm.PublicCustomer,
  PopedomCodes.Contract.ContractList,
  PopedomCodes.Contract.NewDocuments,
  PopedomCodes.Budget.Budget,
  PopedomCodes.Function.MyCalendar,
  PopedomCodes.Finance.PaymentRequest,
];

/** For someone who finds the vehicles for everybody's contracts, and follows their deliveries. */
const stockCodes = [
  PopedomCodes.Report.Market.Delivery,
  PopedomCodes.Contract.ContractList,
  PopedomCodes.Contract.SupplyCar,
  PopedomCodes.Contract.ReplacementVehicles,
  PopedomCodes.Crm.SkipLevel,
];

/** For someone who counts parts and has the count approved. */
const partsCodes = [PopedomCodes.Parts.Browse, PopedomCodes.PartCheck.Index, PopedomCodes.PartCheck.Create];

/**
 * Builds both companies as they are at each start of the servers, with tables of their own that requests may change.
 */
export function seedCompanies([northUrl, southUrl]: string[]): Company[] {
  const north = newCompany('北方重卡销售服务有限公司', 'HD001', northUrl);
  const south = newCompany('苏南商用车贸易服务集团股份有限公司常州武进高新区分公司', 'HD002', southUrl);

  north.stations = [
    { stationId: '1', stationName: '总部展厅' },
    { stationId: '12', stationName: '城东服务站' },
    { stationId: '3', stationName: '机场路新站' },
  ];
  north.departments = [
    newUnit('100', '总部展厅', '1'),
    newUnit('101', '销售一部', '1', '1,12', '100'),
    newUnit('102', '销售二部', '1', '1', '100'),
    newUnit('103', '财务部', '1', '1', '100'),
    newUnit('104', '集团采购部', null, '1,12,3', '100'),
    newUnit('120', '城东服务站', '12'),
    newUnit('121', '配件部', '12', '12', '120'),
    newUnit('122', '销售三部', '12', '12', '120'),
    newUnit('130', '机场路新站', '3'),
  ];
  north.staff = [
    newMember(
      '1001',
      'truck1001',
      '王强',
      '销售顾问',
      [...salesCodes, PopedomCodes.Contract.SubmitApproval],
      {
        major: { unit_name: '总部展厅', department_id: '101', station_id: '1,12', default_station_id: '1' },
        secondary: [{ unit_name: '城东服务站', department_id: '121', station_id: '12' }],
      },
    ),
    newMember('2001', 'truck2001', '李敏', '经理（拥有全部权限）', allCodes, {
      major: { unit_name: '总部展厅', department_id: '102', station_id: '1,12,3', default_station_id: '1' },
    }),
    newMember(
      '3001',
      'truck3001',
      '欧阳建国',
      '销售顾问，兼管新客户检查和资金',
      [...salesCodes, PopedomCodes.Crm.NewCustomer.Check, PopedomCodes.Finance.MoneyQuery],
      {
        secondary: [
          { unit_name: '城东服务站', department_id: '121', station_id: '12' },
          { unit_name: '总部展厅', department_id: '103', station_id: '1' },
        ],
      },
      '3',
    ),
  ];

  south.stations = [{ stationId: '7', stationName: '武进展厅' }];
  south.departments = [newUnit('700', '武进展厅', '7'), newUnit('701', '销售部', '7', '7', '700')];
  south.staff = [
    newMember('1001', 'south1001', '陈静', '销售顾问', salesCodes, {
      major: { unit_name: '武进展厅', department_id: '701', station_id: '7', default_station_id: '7' },
    }),
  ];
  for (const company of [north, south]) {
    seedUsers(company, 130);
    seedRelatedObjects(company);
    seedStock(company);
  }
  seedCustomers(north, 96);
  seedFarCustomers(north);
  seedCustomers(south, 12);
  seedCustomerStory(north);
  seedLeads(north);
  seedApprovals(north);
  seedContracts(north);
  seedLoanBudgets(north);
  seedPastSales(north);
  seedParts(north);
  seedRepairs(north);
  seedFinance(north);
  // This colleague looks after no customer, and no document waits for his approval.
  north.staff.push(
    newMember('9001', 'truck9001', '周海', '车辆调配', stockCodes, {
      major: { unit_name: '总部展厅', department_id: '102', station_id: '1', default_station_id: '1' },
    }),
    newMember('4009', 'truck4009', '刘建国', '城东服务站配件盘点', partsCodes, {
      major: { unit_name: '城东服务站', department_id: '121', station_id: '1,12', default_station_id: '12' },
    }),
    newMember('4014', 'truck4014', '吴长青', '总部展厅配件盘点', partsCodes, {
      major: { unit_name: '总部展厅', department_id: '121', station_id: '1', default_station_id: '1' },
    }),
  );
  seedStockTakings(north);
  return [north, south];
}

/** Both companies store their users' pictures in one cloud service. */
const avatars = new AvatarStorage();

function newCompany(companyName: string, companyNo: string, serverUrl: string): Company {
  return {
    record: { companyName, companyNo, serverUrl },
    stations: [],
    departments: [],
    staff: [],
    devices: new Map(),
    admitsAll: false,
    sessions: new Map(),
    subscriptions: new Map(),
    files: new Map(),
    tables: emptyTables(),
    approvals: [],
    approvers: new Map(),
    officeDocuments: [],
    paymentRequests: [],
    stockTakings: [],
    saves: new Map(),
    avatars,
  };
}

/** A unit that belongs to no station is a station itself, all others are departments. */
function newUnit(
  unit_id: string,
  unit_name: string,
  default_station: string | null,
  station_id: string | null = null,
  parent_id: string | null = null,
) {
  return { unit_id, unit_name, unit_type: station_id && '1', parent_id, default_station, station_id };
}

function newMember(
  userNo: string,
  password: string,
  userName: string,
  post: string,
  popedomIds: string[],
  units: StaffMember['units'],
  userId = `u${userNo}`,
): StaffMember {
  const stations = (units.major ?? units.secondary?.[0])?.station_id ?? '';
  const modules = popedomIds.includes(PopedomCodes.PartCheck.Create) ? [PopedomCodes.PartCheck.Create] : [];
  return {
    userNo,
    password,
    post,
    units,
    extend: {
      userId,
      userName,
      departmentNo: `D${userNo.slice(0, 2)}`,
      avatarUrl: '',
      popedomIds,
      moduleIds: [PopedomCodes.StockBrowse.Vehicle, ...modules],
      moduleStations: Object.fromEntries(modules.map((module) => [module, stations])),
      sysStations: stations.split(',').map((stationId) => ({ stationId })),
    },
  };
}

function codesOf(table: object): string[] {
  return Object.values(table).flatMap((entry) => (typeof entry === 'string' ? [entry] : codesOf(entry)));
}
