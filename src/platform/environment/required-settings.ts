import { Environment, loadEnvironment } from './index'

/** The paths of all settings without which the application, or a part of it, fails. The build stops without them. */
export const requiredSettings = [
  'supabase.url',
  'supabase.anon_key',
  'supabase.storage.url',
  'supabase.storage.anon_key',
  'storage.cdn_url',
  'storage.aws.access_key_id',
  'storage.aws.secret_access_key',
  'storage.aws.region',
  'storage.aws.s3_bucket',
  'sentry.app_dsn',
  'sentry.enable',
  'sentry.sample_rates.trace',
  'app.app_link_prefix',
  'api_keys.branch',
  'api_keys.deepl',
  'api_keys.youtube',
  'auth.apple.redirect_uri',
  'auth.apple.client_id',
  'auth.google.server_client_id',
  'auth.kakao.javascript_key',
  'auth.kakao.native_app_key',
  'theme.colors.primary',
  'theme.colors.secondary',
  'theme.colors.point',
  'theme.colors.sub',
  'theme.colors.point_900',
] as const

/** The variables that the build needs in each environment. */
const buildSettings: Readonly<Record<string, Readonly<Record<string, string | undefined>>>> = {
  prod: {
    VITE_PRODUCTION_PROJECT_REF: import.meta.env.VITE_PRODUCTION_PROJECT_REF,
    VITE_BACKEND_DOMAIN: import.meta.env.VITE_BACKEND_DOMAIN,
  },
  dev: {
    VITE_STAGING_PROJECT_REF: import.meta.env.VITE_STAGING_PROJECT_REF,
    VITE_BACKEND_DOMAIN: import.meta.env.VITE_BACKEND_DOMAIN,
  },
}

function isMissing(path: string): boolean {
  try {
    return Environment.getConfigValue(path.split('.')) === null
  } catch {
    return true
  }
}

/**
 * Validates a configuration as the application does when it starts. Returns what is wrong, with the names of all missing
 * settings, or undefined. `needed` are the paths of settings that the caller needs besides.
 */
export function findConfigurationFault(text: string, needed: readonly string[] = []): string | undefined {
  let fault: string | undefined
  try {
    loadEnvironment(text)
  } catch (error) {
    fault = (error as Error).message
  }
  const variables = Object.entries(buildSettings[Environment.currentEnvironment] ?? {})
  const paths = [...new Set([...requiredSettings, ...needed])]
  const missing = [...variables.flatMap(([name, value]) => (value ? [] : name)), ...paths.filter(isMissing)]
  return missing.length === 0 ? fault : [fault, `Missing: ${missing.join(', ')}`].filter(Boolean).join('. ')
}
