import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'

import { SupabaseEnvironmentPolicy } from './policy'
import type { requiredSettings } from './required-settings'

const environment = import.meta.env.VITE_ENVIRONMENT

let loaded: JsonObject | undefined

function configuration(): JsonObject {
  if (!loaded) throw new Error('The configuration is not initialised: call loadEnvironment() first')
  return loaded
}

/** The build writes the configuration into index.html. */
function readPage(): string {
  const text = document.getElementById('configuration')?.textContent
  if (!text) throw new Error('The page contains no configuration')
  return text
}

/** Parses and checks the configuration. Call it before any value is read. Throws if the configuration is invalid. */
export function loadEnvironment(text = readPage()): void {
  const config: unknown = JSON.parse(text)
  if (!isJsonObject(config)) throw new TypeError('The configuration is not a JSON object')
  loaded = config
  const { ok, reason } = SupabaseEnvironmentPolicy.validate(config, environment)
  if (!ok) throw new Error(`Environment validation failed: ${reason}`)
}

function getConfigValue(keys: readonly string[]): unknown {
  let value: JsonValue = configuration()
  for (const key of keys) {
    const next: JsonValue | undefined = isJsonObject(value) && Object.hasOwn(value, key) ? value[key] : undefined
    if (next === undefined) throw new Error(`설정 경로를 찾을 수 없습니다: ${keys.join('.')}`)
    value = next
  }
  return value
}

/** Returns the text at a path such as "storage.cdn_url". */
function readText(path: string): string {
  const value = getConfigValue(path.split('.'))
  if (typeof value !== 'string') throw new TypeError(`${path} in the configuration is not a string`)
  return value
}

/** Only iPhones need the last one: `npm run phone` checks it. */
type RequiredText = (typeof requiredSettings)[number] | 'auth.google.ios_client_id'

const text: (path: RequiredText) => string = readText

/** Returns the text at the first path that exists, or null. */
function firstText(...paths: readonly string[]): string | null {
  for (const path of paths) {
    try {
      return readText(path)
    } catch {
      // Try the next path.
    }
  }
  return null
}

/** The values that differ between deployments. A required one throws if it is missing, an optional one is null. */
export const Environment = {
  currentEnvironment: environment,
  get config() {
    return configuration()
  },
  getConfigValue,
  text,
  get supabaseUrl() {
    return text('supabase.url')
  },
  get supabaseAnonKey() {
    return text('supabase.anon_key')
  },
  get branchKey() {
    return text('api_keys.branch')
  },
  get appLinkPrefix() {
    return text('app.app_link_prefix')
  },
  /** For users who cannot sign in. */
  get supportEmail() {
    return firstText('app.support_email')
  },
  get deeplApiKey() {
    return text('api_keys.deepl')
  },
  // Public services with a fixed host. Only the local environment replaces them by fakes.
  get linkService() {
    return firstText('links.api_host') ?? 'https://api2.branch.io'
  },
  get translationService() {
    const host = text('api_keys.deepl').endsWith(':fx') ? 'https://api-free.deepl.com' : 'https://api.deepl.com'
    return firstText('translation.api_host') ?? host
  },
  get videoService() {
    return firstText('videos.api_host') ?? 'https://www.googleapis.com'
  },
  get videoPictures() {
    return firstText('videos.picture_host') ?? 'https://i.ytimg.com'
  },
  /** The host of our own short videos. */
  get filmHost() {
    return firstText('videos.film_host')
  },
  get appleRedirectUri() {
    return text('auth.apple.redirect_uri')
  },
  get appleClientId() {
    return text('auth.apple.client_id')
  },
  get googleServerClientId() {
    return text('auth.google.server_client_id')
  },
  get kakaoJavascriptKey() {
    return text('auth.kakao.javascript_key')
  },
  get kakaoNativeAppKey() {
    return text('auth.kakao.native_app_key')
  },
  get pincruxAndroidAppKey() {
    return firstText('ads.pincrux.android_app_key')
  },
  get pincruxIosAppKey() {
    return firstText('ads.pincrux.ios_app_key')
  },
  get tapjoyAndroidSdkKey() {
    return firstText('ads.tapjoy.android_sdk_key')
  },
  get tapjoyIosSdkKey() {
    return firstText('ads.tapjoy.ios_sdk_key')
  },
  get pangleAndroidAppId() {
    return firstText('ads.pangle.android_app_id', 'ads.pangle.app_id')
  },
  get pangleIosAppId() {
    return firstText('ads.pangle.ios_app_id', 'ads.pangle.app_id')
  },
  get pangleAndroidRewardedVideoId() {
    return firstText('ads.pangle.android_rewarded_video_id', 'ads.pangle.rewarded_video_id')
  },
  get pangleIosRewardedVideoId() {
    return firstText('ads.pangle.ios_rewarded_video_id', 'ads.pangle.rewarded_video_id')
  },
  get admobAndroidRewardedVideoId() {
    return firstText('ads.admob.android_rewarded_video_id')
  },
  get admobIosRewardedVideoId() {
    return firstText('ads.admob.ios_rewarded_video_id')
  },
}
