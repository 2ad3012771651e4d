// The browser of the journeys and the bench: the machine's own, and installed where it has none.
import { execFileSync } from 'node:child_process'
import { existsSync } from 'node:fs'

function findBrowser() {
  const names = 'chromium chromium-browser google-chrome google-chrome-stable'
  const search = `for name in ${names}; do command -v $name && exit; done; true`
  return execFileSync('sh', ['-c', search], { encoding: 'utf8' }).trim()
}

function installBrowser() {
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) {
    console.error('Chromium or Chrome is missing on the PATH: apt-get install chromium, or brew install chromium')
    process.exit(1)
  }
  execFileSync('apt-get', ['update', '-q'], { stdio: 'inherit' })
  execFileSync('apt-get', ['install', '-qy', '--no-install-recommends', 'chromium'], { stdio: 'inherit' })
  return findBrowser()
}

export const browserPath = findBrowser() || installBrowser()
