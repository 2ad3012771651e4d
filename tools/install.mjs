// Installs the packages if the lock file is newer than the installed ones. No package needs its install script.
import { execSync } from 'node:child_process'
import { statSync } from 'node:fs'

const modifiedAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

if (modifiedAt('node_modules/.package-lock.json') < modifiedAt('package-lock.json')) {
  execSync('npm ci --include=dev --ignore-scripts', { stdio: 'inherit' })
}
