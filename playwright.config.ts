import { defineConfig, devices } from '@playwright/test'

// tools/journeys.mjs builds the application, serves it and hands over the address and the browser.
const { JOURNEYS_ADDRESS, JOURNEYS_BROWSER, JOURNEYS_RESULTS } = process.env

export default defineConfig({
  testDir: 'tests/journeys',
  testMatch: '*.spec.ts',
  outputDir: JOURNEYS_RESULTS,
  fullyParallel: true,
  forbidOnly: Boolean(process.env.CI),
  workers: '100%',
  reporter: 'list',
  // For machines that are busy with other things. What needs a second try is listed as flaky, with what it met.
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
