import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { parseUrl } from '#/core/url'

interface SupabaseEnvironmentPolicyResult {
  readonly ok: boolean
  /** "ok", or what is wrong. */
  readonly reason: string
}

/** Values to compare with, for callers that have them. The app's start passes none: it has only its own configuration. */
interface Comparisons {
  readonly pangleRuntimeConfig?: Readonly<Record<string, string | null>>
  readonly paymentProductNamespace?: string
  /** The production configuration. Other environments must not use any of its values. */
  readonly productionConfig?: JsonObject
  readonly stagingProjectRef?: string
}

const pangleKeys = ['ios_app_id', 'android_app_id', 'ios_rewarded_video_id', 'android_rewarded_video_id']
const supabasePaths = [['url'], ['anon_key'], ['storage', 'url'], ['storage', 'anon_key']]

/** Returns null if the path does not exist. */
const at = (config: JsonObject | undefined, ...keys: readonly string[]): JsonValue =>
  keys.reduce<JsonValue>((value, key) => (isJsonObject(value) ? (value[key] ?? null) : null), config ?? null)

const supabaseValues = (config: JsonObject) =>
  supabasePaths.map((path) => {
    const value = at(config, 'supabase', ...path)
    return typeof value === 'string' ? value : ''
  })

function schemeAndHost(url: string): { scheme: string; host: string } {
  const parsed = parseUrl(url)
  return { scheme: parsed?.protocol.slice(0, -1) ?? '', host: parsed?.hostname ?? '' }
}

/** Returns why another environment would use the products or ads of production, or undefined. */
function mixesWithProduction({ pangleRuntimeConfig, paymentProductNamespace, productionConfig }: Comparisons) {
  const given = pangleKeys.filter((key) => pangleRuntimeConfig?.[key]?.trim())
  if (given.length !== 0 && given.length !== pangleKeys.length) return 'partial Pangle sandbox tuple'
  if (!productionConfig || given.length === 0) return undefined
  if (given.some((key) => pangleRuntimeConfig?.[key] === at(productionConfig, 'ads', 'pangle', key))) {
    return 'non-production SDK item equals production Pangle tuple'
  }
  const namespace = at(productionConfig, 'app', 'inapp_appname_prefix')
  return namespace && namespace === paymentProductNamespace ? 'payment product namespace equals production' : undefined
}

function findFault(config: JsonObject, environment: string, comparisons: Comparisons): string | undefined {
  if (environment === 'test') return undefined
  if (!['local', 'dev', 'prod'].includes(environment)) return 'unknown environment'
  const isProduction = environment === 'prod'

  const expected = isProduction ? 'prod' : 'sandbox'
  // The default for payments and ads follows from the environment of the build.
  const unset = import.meta.env.VITE_ENVIRONMENT === 'prod' ? 'prod' : 'sandbox'
  if ((import.meta.env.VITE_PANGLE_ENVIRONMENT ?? unset) !== expected) return `PANGLE_ENVIRONMENT must be ${expected}`
  if ((import.meta.env.VITE_PAYMENT_ENVIRONMENT ?? unset) !== expected) return `PAYMENT_ENVIRONMENT must be ${expected}`

  const mixed = isProduction ? undefined : mixesWithProduction(comparisons)
  if (mixed) return mixed

  const values = supabaseValues(config)
  if (values.includes('')) return 'missing Supabase tuple'
  const [url = '', , storageUrl = ''] = values
  const [main, storage] = [schemeAndHost(url), schemeAndHost(storageUrl)]

  const hosted = (reference: string | undefined) =>
    reference && import.meta.env.VITE_BACKEND_DOMAIN ? `${reference}.${import.meta.env.VITE_BACKEND_DOMAIN}` : undefined
  const productionRef = import.meta.env.VITE_PRODUCTION_PROJECT_REF
  const productionHost = hosted(productionRef)
  if (isProduction) {
    const isRight =
      main.scheme === 'https' &&
      storage.scheme === 'https' &&
      main.host === productionHost &&
      [productionHost, import.meta.env.VITE_API_HOST].includes(storage.host)
    return isRight ? undefined : 'supabase.url must use the production project ref'
  }

  const { productionConfig, stagingProjectRef = import.meta.env.VITE_STAGING_PROJECT_REF } = comparisons
  if (productionRef && [url, storageUrl].some((target) => target.includes(productionRef))) {
    return 'production Supabase target'
  }
  const production = productionConfig && supabaseValues(productionConfig)
  if (production && values.some((value, index) => value === production[index])) {
    return 'non-production Supabase item equals production'
  }
  if (environment === 'dev') {
    const stagingHost = stagingProjectRef === productionRef ? undefined : hosted(stagingProjectRef)
    const isRight = main.host === stagingHost && storage.host === stagingHost
    return isRight ? undefined : 'dev environment requires staging Supabase'
  }
  return ['127.0.0.1', 'localhost'].includes(main.host) ? undefined : 'local environment requires local Supabase'
}

/** Keeps a build from using the backend, the payments and the ads of another environment. */
export const SupabaseEnvironmentPolicy = {
  validate(config: JsonObject, environment: string, comparisons: Comparisons = {}): SupabaseEnvironmentPolicyResult {
    const fault = findFault(config, environment, comparisons)
    return { ok: fault === undefined, reason: fault ?? 'ok' }
  },
}
