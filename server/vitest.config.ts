import { defineConfig } from 'vitest/config';

// Long enough that only a fault reaches these limits, even on a busy machine.
export default defineConfig({ test: { testTimeout: 60_000, hookTimeout: 60_000 } });
