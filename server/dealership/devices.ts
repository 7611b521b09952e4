import type { DeviceApplication } from '../../src/domain/company/device-application';
import { ApiEndpoints } from '../../src/domain/server/api-endpoints';
import type { Company } from './company';
import { Refusal, type Endpoint } from './endpoint';

export function isAdmitted(company: Company, mobileKey: string | null): boolean {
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
      if (!isAdmitted(company, mobileKey)) company.devices.set(mobileKey, application);
    },
  },
];

function readApplication(text: string | null): DeviceApplication & { mobileKey: string } {
  try {
    const application = JSON.parse(text ?? '');
    if (application.mobileKey && application.applyUser && application.stationId && application.applyDept) {
      return application;
    }
  } catch {
    // Refused below.
  }
  throw new Refusal('申请信息不完整');
}
