import { defineConfig, devices } from '@playwright/test'

// tools/journeys.mjs builds and serves the application, and sets these.
const { JOURNEYS_ADDRESS, JOURNEYS_BROWSER, JOURNEYS_RESULTS } = process.env

export default defineConfig({
  testDir: 'tests/journeys',
  testMatch: '*.spec.ts',
  outputDir: JOURNEYS_RESULTS,
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: '100%',
  reporter: 'list',
  // For busy machines. A test that passes only on the second try is listed as flaky, with its first error.
  retries: 1,
  timeout: 180_000,
  expect: { timeout: 40_000 },
  use: {
    ...devices['Pixel 7'],
    viewport: { width: 393, height: 852 },
    deviceScaleFactor: 1,
    baseURL: JOURNEYS_ADDRESS,
    launchOptions: { executablePath: JOURNEYS_BROWSER },
  },
})
