import type { CapacitorConfig } from '@capacitor/cli';
import { deployment } from './src/core/config/deployment';

export default {
  appId: deployment.applicationId,
  appName: deployment.appName,
  webDir: 'dist/app',
  // Many dealerships' servers speak plain http, and a page that came over https would show none of their pictures.
  server: { androidScheme: 'http', cleartext: true, errorPath: 'too-old.html' },
  // As `browserslist` in package.json.
  android: { minWebViewVersion: 102 },
  plugins: {
    // The servers know nothing of cross-origin requests, so the phone sends them itself, with its own cookies.
    CapacitorHttp: { enabled: true },
    CapacitorCookies: { enabled: true },
    // The plugin writes every notice into the phone's log unless told otherwise; its types don't know that.
    JPush: { appKey: deployment.pushAppKey, ...{ debugMode: false } },
    // New page code that does not get as far as a page within ten seconds is taken back, and never tried again.
    LiveUpdate: { readyTimeout: 10_000, autoBlockRolledBackBundles: true, autoDeleteBundles: true },
    SplashScreen: { launchAutoHide: false },
  },
} satisfies CapacitorConfig;
