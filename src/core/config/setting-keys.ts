/*
 * Names the storage keys of the settings and pairs each of them with the value that applies while
 * nothing usable is stored.
 */
import { DashboardDefaults } from './dashboard-defaults';

export const SettingKeys = {
  NOTICE: { ENABLED: 'NOTICE:ENABLED' },
  DASHBOARD: { APPS: 'DASHBOARD_APPS', NOTICE: 'DASHBOARD_NOTICE' },
} as const;

export const SettingDefaults: Record<string, unknown> = {
  [SettingKeys.NOTICE.ENABLED]: true,
  [SettingKeys.DASHBOARD.APPS]: DashboardDefaults.apps,
  [SettingKeys.DASHBOARD.NOTICE]: DashboardDefaults.notices,
};
