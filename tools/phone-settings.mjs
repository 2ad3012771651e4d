// Writes the settings that the native projects need from the configuration, as lines of "NAME = value" for Gradle and Xcode.
// Runs before the build, and names all missing settings: its own and those of the build.
import { existsSync, readFileSync, writeFileSync } from 'node:fs'

import { loadEnv, runnerImport } from 'vite'

const mode = 'production'
const environment = loadEnv(mode, '.').VITE_ENVIRONMENT ?? 'prod'
const file = `config/${environment}.json`
// The build, which runs next, reports that.
if (!existsSync(file)) process.exit()
const text = readFileSync(file, 'utf8')
const configuration = JSON.parse(text)
const needed = []

/** Returns an empty text if the setting is missing. */
function setting(path) {
  needed.push(path)
  return String(path.split('.').reduce((part, key) => part?.[key], configuration) ?? '')
}

const define = { 'import.meta.env.VITE_ENVIRONMENT': JSON.stringify(environment) }
const load = async (path) => (await runnerImport(path, { configFile: false, logLevel: 'error', mode, define })).module
const { websiteHost } = await load('./src/core/url.ts')
const { findConfigurationFault } = await load('./src/platform/environment/required-settings.ts')

const linkPrefix = setting('app.app_link_prefix')
const shortLinkHost = setting('links.host')
const android = {
  ADMOB_APP_ID: setting('ads.admob.android_app_id'),
  FIREBASE_API_KEY: setting('firebase.api_key'),
  FIREBASE_APP_ID: setting('firebase.app_id'),
  FIREBASE_SENDER_ID: setting('firebase.messaging_sender_id'),
  FIREBASE_PROJECT_ID: setting('firebase.project_id'),
  FIREBASE_STORAGE_BUCKET: setting('firebase.storage_bucket'),
}
const ios = {
  ADMOB_APP_ID: setting('ads.admob.ios_app_id'),
  // Google's sign-in redirects to this URL scheme: the parts of the client id in reverse order.
  GOOGLE_SIGN_IN_SCHEME: setting('auth.google.ios_client_id').split('.').reverse().join('.'),
}

const fault = findConfigurationFault(text, needed)
if (fault) {
  console.error(`${file}: ${fault}`)
  process.exit(1)
}

const { hostname } = new URL(linkPrefix)
const shared = {
  VERSION: JSON.parse(readFileSync('package.json', 'utf8')).version,
  // The app stores require a higher number with each upload.
  BUILD: process.env.BUILD_NUMBER ?? '1',
  LINK_HOST: hostname,
  WEBSITE_HOST: websiteHost(hostname),
  SHORT_LINK_HOST: shortLinkHost,
}
const write = (path, settings) =>
  writeFileSync(
    path,
    Object.entries({ ...shared, ...settings })
      .map((entry) => `${entry.join(' = ')}\n`)
      .join(''),
  )
write('android/phone.properties', android)
write('ios/App/phone.xcconfig', ios)
