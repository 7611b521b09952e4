/*
 * Answers with the lists that forms choose from: stations and departments belong to the company of
 * the call, the code lists are the same for all.
 */
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import { crmBaseData, crmConstants, professions } from '../seed/code-lists';
import type { Endpoint } from './endpoint';

export const referenceEndpoints: Endpoint[] = [
  { path: ApiEndpoints.Base.Stations, isOpen: true, answer: ({ company }) => company.stations },
  { path: ApiEndpoints.Base.Departments, isOpen: true, answer: ({ company }) => company.departments },
  { path: ApiEndpoints.Crm.Init, answer: () => crmConstants },
  { path: ApiEndpoints.Crm.BaseData, answer: () => crmBaseData },
  {
    path: ApiEndpoints.Base.getBaseOthers,
    // Other types, or none, get an empty list instead of a refusal.
    answer: ({ params }) => (params.get('typeNo') === 'profession' ? professions : []),
  },
];
