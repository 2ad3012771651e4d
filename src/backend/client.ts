import { FunctionsClient } from '@supabase/functions-js'
import { PostgrestClient } from '@supabase/postgrest-js'

import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

import { retryingFetch } from './retry-http'
import { accessToken, startSession } from './session'

export interface BackendClient {
  readonly rest: PostgrestClient
  readonly functions: FunctionsClient
}

/** The one way out for everything but signing in. */
const customHttpClient = retryingFetch()

/** Sends in the name of whoever is signed in. */
const signedFetch: typeof fetch = async (input, init) => {
  const headers = new Headers(init?.headers)
  headers.set('apikey', Environment.supabaseAnonKey)
  headers.set('authorization', `Bearer ${await accessToken()}`)
  return customHttpClient(input, { ...init, headers })
}

let client: BackendClient | undefined
/** Why there is no client. */
let obstacle: unknown = 'the backend has not been started'

/** Everything else here fails until this has succeeded; after a failure it can run again. */
export async function initializeSupabase(): Promise<void> {
  let [url, key] = ['', '']
  try {
    url = Environment.supabaseUrl
    key = Environment.supabaseAnonKey
    await startSession()
    client ??= {
      rest: new PostgrestClient(`${url}/rest/v1`, { fetch: signedFetch, retry: false }),
      functions: new FunctionsClient(`${url}/functions/v1`, { customFetch: signedFetch }),
    }
    logger.debug(`Supabase 초기화 완료 - URL: ${url}`)
  } catch (error) {
    obstacle = error
    logger.debug(`Supabase 초기화 실패: ${String(error)}`)
    logger.debug(`URL: ${url}`)
    logger.debug(`Key length: ${key.length}`)
    throw error
  }
}

export function getSupabaseClient(): BackendClient {
  if (client) return client
  const request = 'Supabase가 초기화되지 않았습니다. initializeSupabase()를 먼저 호출하세요.'
  throw new Error(`${request} 에러: ${String(obstacle)}`)
}
