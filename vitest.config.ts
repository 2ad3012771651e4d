import { defineConfig } from 'vitest/config'

export default defineConfig({
  define: { __APP_VERSION__: '"1.0.0"', 'import.meta.env.VITE_ENVIRONMENT': '"local"' },
  test: {
    include: ['src/**/*.test.{ts,tsx}', 'local-backend/**/*.test.ts'],
    globalSetup: ['local-backend/testing-setup.ts'],
    silent: 'passed-only',
    // For machines that are busy with other things.
    testTimeout: 20_000,
    expect: { poll: { timeout: 10_000 } },
  },
})
