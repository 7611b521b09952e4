import { defineConfig } from 'vitest/config';

// So generous that only a fault reaches it, on a busy machine too.
export default defineConfig({ test: { testTimeout: 60_000, hookTimeout: 60_000 } });
