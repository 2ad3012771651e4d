// Installs the packages if the lock file is newer than what is installed. None of them needs its install script.
import { execSync } from 'node:child_process'
import { statSync } from 'node:fs'

const writtenAt = (file) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

if (writtenAt('node_modules/.package-lock.json') < writtenAt('package-lock.json')) {
  execSync('npm ci --include=dev --ignore-scripts', { stdio: 'inherit' })
}
