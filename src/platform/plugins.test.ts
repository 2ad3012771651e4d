/*
 * Checks that the plug-ins which the TypeScript adapters call are in the Android and iOS projects,
 * apart from the names listed as missing. `cap sync` rewrites the native projects, so it runs on a
 * copy in a temporary folder. The adapters are read while this module loads, but the copy only
 * inside the test, after `beforeAll` has finished the sync.
 */
import { execFile } from 'node:child_process'
import { cpSync, existsSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, symlinkSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { promisify } from 'node:util'

import { afterAll, beforeAll, expect, test } from 'vitest'

const project = join(import.meta.dirname, '../..')
const copy = mkdtempSync(join(tmpdir(), 'quorvi-phone-'))

/** Returns the native code and the TypeScript of a folder as one text. */
const readCode = (folder: string): string =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(java|kt|swift|m)$/.test(file) || (/\.ts$/.test(file) && !file.endsWith('.test.ts')))
    .map((file) => readFileSync(join(folder, file), 'utf8'))
    .join('\n')

/**
 * Returns the first group of each match, sorted and without duplicates, so that `toEqual` can
 * compare two results. The pattern needs the `g` flag, or `matchAll` throws.
 */
const find = (text: string, pattern: RegExp): readonly string[] =>
  [...new Set(Array.from(text.matchAll(pattern), ([, name]) => name!))].toSorted()

beforeAll(async () => {
  for (const file of ['package.json', 'capacitor.config.json', 'android', 'ios']) {
    cpSync(join(project, file), join(copy, file), { recursive: true, filter: (name) => !/public$|Pods$/.test(name) })
  }
  mkdirSync(join(copy, 'dist'))
  cpSync(join(project, 'index.html'), join(copy, 'dist/index.html'))
  // A link is enough, because the sync only has to find the installed packages and its own command
  // there.
  symlinkSync(join(project, 'node_modules'), join(copy, 'node_modules'))
  await promisify(execFile)('node_modules/.bin/cap', ['sync'], { cwd: copy })
})
afterAll(() => rmSync(copy, { recursive: true }))

const adapters = readCode(import.meta.dirname)
/**
 * Relative and `#/` imports do not match the pattern. Of the packages, those with a `capacitor`
 * entry in their package.json count as plug-ins.
 */
const packages = find(adapters, /from '((?:@[\w-]+\/)?[\w-]+)'/g).filter((name) => {
  const file = join(project, 'node_modules', name, 'package.json')
  return existsSync(file) && 'capacitor' in JSON.parse(readFileSync(file, 'utf8'))
})

test.each([
  ['android', 'android/capacitor.settings.gradle', /@CapacitorPlugin\(\s*name = "(\w+)"/g, []],
  // Our own plug-ins do not exist for iPhones, and the adapters work without them.
  ['ios', 'ios/App/Podfile', /jsName = "(\w+)"/g, ['Adverts', 'AndroidDevice', 'Gallery']],
] as const)('the %s project contains every plug-in that the adapters call', (platform, list, name, missing) => {
  const built = readFileSync(join(copy, list), 'utf8')
  expect(packages.filter((one) => !built.includes(`node_modules/${one}`))).toEqual([])

  const own = readCode(join(copy, platform))
  // A plug-in class that is never registered, or a registration without its class, makes the lists
  // differ. Swift has neither form, so there both are empty.
  expect(find(own, /registerPlugin\((\w+)\.class\)/g)).toEqual(find(own, /class (\w+) extends Plugin/g))
  // Throws if a package has no folder for the platform.
  const native = [own, ...packages.map((one) => readCode(join(project, 'node_modules', one, platform)))].join('\n')
  const names = find(native, name)
  // The last three need the SDKs of the ad networks, which are not in the project yet.
  expect(find(adapters, /registerPlugin<[^]*?>\('(\w+)'\)/g).filter((one) => !names.includes(one))).toEqual(
    [...missing, 'Pangle', 'Pincrux', 'Tapjoy'].toSorted(),
  )
})
