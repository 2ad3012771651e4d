// Finds the browser for the end-to-end tests and the benchmark, and installs Chromium if there is none.
import { execFileSync, execSync } from 'node:child_process'
import { existsSync } from 'node:fs'

import { chromium } from '@playwright/test'

/**
 * In order of preference: installed browsers come before the one of Playwright.
 */
const candidates = [
  ...['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'],
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  chromium.executablePath(),
]

function findBrowser() {
  // The second `sh` in the arguments becomes `$0`, so that the loop starts at the first candidate.
  // The final `true` gives exit code 0 when nothing is found: the result is then an empty text,
  // where `execFileSync` would otherwise throw.
  const search = 'for name do command -v "$name" && exit; done; true'
  return execFileSync('sh', ['-c', search, 'sh', ...candidates], { encoding: 'utf8' }).trim()
}

function installBrowser() {
  const isDebiansRoot = process.getuid?.() === 0 && existsSync('/etc/debian_version')
  const commands = [
    ...(isDebiansRoot ? ['apt-get update -q && apt-get install -qy --no-install-recommends chromium'] : []),
    'npx playwright install chromium',
  ]
  for (const command of commands) {
    try {
      execSync(command, { stdio: 'inherit' })
    } catch {
      // Try the next command.
    }
    // Whether a command succeeded is decided by this search, not by its exit code.
    const found = findBrowser()
    if (found) return found
  }
  console.error(
    '\nThe end-to-end tests and the benchmark need a browser, and installing one failed. Install Chrome or Chromium.',
  )
  process.exit(1)
}

export const browserPath = findBrowser() || installBrowser()
