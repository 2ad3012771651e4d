// Writes the settings that the native projects need from the configuration, as lines of "NAME = value" for Gradle and Xcode.
import { readFileSync, writeFileSync } from 'node:fs'

import { loadEnv, runnerImport } from 'vite'

const environment = loadEnv('production', '.').VITE_ENVIRONMENT ?? 'prod'
const file = `config/${environment}.json`
const configuration = JSON.parse(readFileSync(file, 'utf8'))

function setting(path) {
  const value = path.split('.').reduce((part, key) => part?.[key], configuration)
  if (typeof value !== 'string') throw new Error(`${file} has no "${path}"`)
  return value
}

const { module } = await runnerImport('./src/core/url.ts', { configFile: false, logLevel: 'error' })
const { hostname } = new URL(setting('app.app_link_prefix'))
const shared = {
  VERSION: JSON.parse(readFileSync('package.json', 'utf8')).version,
  // The app stores require a higher number with each upload.
  BUILD: process.env.BUILD_NUMBER ?? '1',
  LINK_HOST: hostname,
  WEBSITE_HOST: module.websiteHost(hostname),
  SHORT_LINK_HOST: setting('links.host'),
}

const write = (path, settings) =>
  writeFileSync(
    path,
    Object.entries({ ...shared, ...settings })
      .map((entry) => `${entry.join(' = ')}\n`)
      .join(''),
  )

write('android/phone.properties', {
  ADMOB_APP_ID: setting('ads.admob.android_app_id'),
  FIREBASE_API_KEY: setting('firebase.api_key'),
  FIREBASE_APP_ID: setting('firebase.app_id'),
  FIREBASE_SENDER_ID: setting('firebase.messaging_sender_id'),
  FIREBASE_PROJECT_ID: setting('firebase.project_id'),
  FIREBASE_STORAGE_BUCKET: setting('firebase.storage_bucket'),
})
write('ios/App/phone.xcconfig', {
  ADMOB_APP_ID: setting('ads.admob.ios_app_id'),
  // Google's sign-in redirects to this URL scheme: the parts of the client id in reverse order.
  GOOGLE_SIGN_IN_SCHEME: setting('auth.google.ios_client_id').split('.').reverse().join('.'),
})
