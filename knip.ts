import type { KnipConfig } from 'knip';

/** Shared ground that the next pages stand on. Whoever first uses one of these takes it off the list. */
const awaited = ['src/domain/approval/approval-status.ts'];

export default {
  entry: [
    'server/{main,admit}.ts',
    'server/map/map-script.ts',
    'scripts/**/*.{ts,mjs}',
    'e2e/**/*.spec.ts',
    ...awaited,
  ],
  project: ['{src,server,scripts,e2e}/**/*.{ts,mjs}'],
  // The phone projects are made from these.
  ignoreDependencies: ['@capacitor/android', '@capacitor/ios'],
  ignoreExportsUsedInFile: true,
} satisfies KnipConfig;
