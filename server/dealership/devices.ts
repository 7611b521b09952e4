/*
 * Tells whether a device is admitted and takes applications from those that aren't. Both endpoints
 * are open, so they work without a login. They share `company.devices`, where null marks an
 * admitted device and an application one that still waits.
 */
import type { DeviceApplication } from '../../src/domain/company/device-application';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company } from './company';
import { Refusal, type Endpoint } from './endpoint';
import { readRecord, textOf } from './json';

export function isAdmitted(company: Company, mobileKey: string | null): boolean {
  // An unknown key gives undefined, not null, so the comparison has to be strict.
  return !!mobileKey && (company.admitsAll || company.devices.get(mobileKey) === null);
}

export const deviceEndpoints: Endpoint[] = [
  {
    path: ApiEndpoints.Auth.ValidateMobileKey,
    isOpen: true,
    answer: ({ company, params }) => ({ isAudited: isAdmitted(company, params.get('mobileKey')) }),
  },
  {
    path: ApiEndpoints.Auth.Apply,
    isOpen: true,
    answer: ({ company, params }) => {
      const { mobileKey, ...application } = readApplication(params.get('CertificationData'));
      // An admitted device is left alone, since storing its application would replace the null and
      // end its admission. A waiting device that applies again replaces its earlier application.
      if (!isAdmitted(company, mobileKey)) company.devices.set(mobileKey, application);
    },
  },
];

function readApplication(text: string | null): DeviceApplication & { mobileKey: string } {
  const incomplete = '申请信息不完整';
  const sent = readRecord(text, incomplete);
  const needed = {
    mobileKey: textOf(sent, 'mobileKey'),
    applyUser: textOf(sent, 'applyUser'),
    stationId: textOf(sent, 'stationId'),
    applyDept: textOf(sent, 'applyDept'),
  };
  // The company's name and the remark aren't among the needed values, so an application without
  // them is accepted.
  if (!Object.values(needed).every((value) => value)) throw new Refusal(incomplete);
  return { ...needed, companyName: textOf(sent, 'companyName'), applyRemark: textOf(sent, 'applyRemark') };
}
