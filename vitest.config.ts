import { defineConfig } from 'vitest/config'

export default defineConfig({
  define: { __APP_VERSION__: '"1.0.0"', 'import.meta.env.VITE_ENVIRONMENT': '"local"' },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'local-backend/**/*.test.ts'],
    globalSetup: ['local-backend/testing-setup.ts'],
    silent: 'passed-only',
    // Only for tests that hang: on a slow or busy machine a test may take ten times as long as usual.
    testTimeout: 120_000,
    hookTimeout: 120_000,
    expect: { poll: { timeout: 30_000 } },
  },
})
