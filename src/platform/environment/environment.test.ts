import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import type { JsonObject } from '#/core/json'

import local from '../../../config/local.json'
import { Environment, loadEnvironment } from './index'
import { SupabaseEnvironmentPolicy } from './policy'
import { findConfigurationFault } from './required-settings'

const supabase = (url: string, storage = url) => ({
  supabase: { url, anon_key: 'key', storage: { url: storage, anon_key: 'storage key' } },
})
const production = 'https://prodref.host.test'
const pangle = (value: string) => ({
  ios_app_id: value,
  android_app_id: value,
  ios_rewarded_video_id: value,
  android_rewarded_video_id: value,
})

beforeEach(() => {
  vi.stubEnv('VITE_PRODUCTION_PROJECT_REF', 'prodref')
  vi.stubEnv('VITE_BACKEND_DOMAIN', 'host.test')
  vi.stubEnv('VITE_API_HOST', 'api.quorvi.test')
})
afterEach(() => vi.unstubAllEnvs())

const wrongProduction = 'supabase.url must use the production project ref'
const cases: readonly [string, JsonObject, string, object?][] = [
  ['prod', supabase(production), 'ok'],
  ['prod', supabase(production, 'https://api.quorvi.test/storage'), 'ok'],
  ['prod', supabase(production.replace('https', 'http')), wrongProduction],
  ['prod', supabase(production, 'https://elsewhere.test'), wrongProduction],
  ['prod', supabase('https://prodref.host.test:443@elsewhere.test'), wrongProduction],
  ['prod', supabase('http://elsewhere.test', ''), 'missing Supabase tuple'],
  ['staging', supabase(production), 'unknown environment'],
  ['test', {}, 'ok'],
  ['local', local, 'ok'],
  ['local', supabase(production), 'production Supabase target'],
  ['local', supabase('https://elsewhere.test'), 'local environment requires local Supabase'],
  [
    'local',
    local,
    'non-production Supabase item equals production',
    { productionConfig: supabase(production, local.supabase.url) },
  ],
  ['dev', supabase('https://stage.host.test'), 'ok', { stagingProjectRef: 'stage' }],
  ['dev', supabase('https://stage.host.test'), 'dev environment requires staging Supabase'],
  ['dev', local, 'partial Pangle sandbox tuple', { pangleRuntimeConfig: { ...pangle('sandbox'), ios_app_id: ' ' } }],
  [
    'dev',
    local,
    'non-production SDK item equals production Pangle tuple',
    { pangleRuntimeConfig: pangle('sold'), productionConfig: { ads: { pangle: pangle('sold') } } },
  ],
]

test.each(cases)('%s with %j: %s', (environment, config, reason, comparisons) => {
  const setting = environment === 'prod' ? 'prod' : 'sandbox'
  vi.stubEnv('VITE_PANGLE_ENVIRONMENT', setting)
  vi.stubEnv('VITE_PAYMENT_ENVIRONMENT', setting)
  const result = SupabaseEnvironmentPolicy.validate(config, environment, comparisons)
  expect(result).toEqual({ ok: reason === 'ok', reason })
})

test('ads and payments of another environment are rejected before anything else', () => {
  vi.stubEnv('VITE_PAYMENT_ENVIRONMENT', 'prod')
  expect(SupabaseEnvironmentPolicy.validate({}, 'local').reason).toBe('PAYMENT_ENVIRONMENT must be sandbox')
  vi.stubEnv('VITE_PANGLE_ENVIRONMENT', 'prod')
  expect(SupabaseEnvironmentPolicy.validate({}, 'local').reason).toBe('PANGLE_ENVIRONMENT must be sandbox')
})

test('a build for staging takes the project from its settings', () => {
  vi.stubEnv('VITE_STAGING_PROJECT_REF', 'stage')
  expect(SupabaseEnvironmentPolicy.validate(supabase('https://stage.host.test'), 'dev').reason).toBe('ok')
})

test('an undefined production project matches no URL', () => {
  vi.stubEnv('VITE_PRODUCTION_PROJECT_REF', '')
  expect(SupabaseEnvironmentPolicy.validate(local, 'local').reason).toBe('ok')
  vi.stubEnv('VITE_PANGLE_ENVIRONMENT', 'prod')
  vi.stubEnv('VITE_PAYMENT_ENVIRONMENT', 'prod')
  expect(SupabaseEnvironmentPolicy.validate(supabase('https://.host.test'), 'prod').reason).toBe(wrongProduction)
})

test('a value is found by its path, and the error about a missing one names the path', () => {
  expect(() => Environment.supabaseUrl).toThrow('not initialised')
  const rest = { api_keys: 'none', ads: { pangle: { app_id: 'both' } } }
  loadEnvironment(JSON.stringify({ ...local, ...rest }))
  expect([Environment.supabaseUrl, Environment.pangleIosAppId, Environment.pincruxIosAppKey]).toEqual([
    local.supabase.url,
    'both',
    null,
  ])
  expect(() => Environment.branchKey).toThrow('설정 경로를 찾을 수 없습니다: api_keys.branch')
  expect(() => loadEnvironment('{}')).toThrow('Environment validation failed: missing Supabase tuple')
})

test('a configuration without a required setting is invalid, and the fault names the setting', () => {
  expect(findConfigurationFault(JSON.stringify(local))).toBeUndefined()
  const { theme, ...rest } = local
  const text = JSON.stringify({ ...rest, api_keys: { ...rest.api_keys, deepl: null } })
  expect(findConfigurationFault(text, ['api_keys.deepl', 'links.host', 'links.page'])).toBe(
    `Missing: api_keys.deepl, ${Object.keys(theme.colors)
      .map((name) => `theme.colors.${name}`)
      .join(', ')}, links.page`,
  )
})
