// The browser of the journeys and the bench: the machine's own, else one that is installed for them.
import { execFileSync, execSync } from 'node:child_process'
import { existsSync } from 'node:fs'

import { chromium } from '@playwright/test'

const known = [
  ...['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'],
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  chromium.executablePath(),
]

function findBrowser() {
  const search = 'for name do command -v "$name" && exit; done; true'
  return execFileSync('sh', ['-c', search, 'sh', ...known], { encoding: 'utf8' }).trim()
}

function installBrowser() {
  const isDebiansRoot = process.getuid?.() === 0 && existsSync('/etc/debian_version')
  const ways = [
    ...(isDebiansRoot ? ['apt-get update -q && apt-get install -qy --no-install-recommends chromium'] : []),
    'npx playwright install chromium',
  ]
  for (const way of ways) {
    try {
      execSync(way, { stdio: 'inherit' })
    } catch {
      // The next one may be open.
    }
    const found = findBrowser()
    if (found) return found
  }
  console.error('\nThere is no browser for the journeys, and none could be installed: install Chrome or Chromium.')
  process.exit(1)
}

export const browserPath = findBrowser() || installBrowser()
