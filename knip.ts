/*
 * Names the files that are run directly and imported by nobody, so that knip doesn't report them
 * as unused.
 */
import type { KnipConfig } from 'knip';

export default {
  entry: [
    'server/{main,command,vitest.config}.ts',
    'server/map/map-script.ts',
    'scripts/**/*.{ts,mjs}',
    'e2e/**/*.spec.ts',
  ],
  project: ['{src,server,scripts,e2e}/**/*.{ts,mjs}'],
  // The phone projects are made from these.
  ignoreDependencies: ['@capacitor/android', '@capacitor/ios'],
  ignoreExportsUsedInFile: true,
} satisfies KnipConfig;
