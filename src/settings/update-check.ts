import { queryOptions } from '@tanstack/react-query'
import { compareVersions } from 'compare-versions'

import { BackendError, publicQuery } from '#/backend'
import { ALWAYS_STALE, queryClient } from '#/backend/query-client'
import { logger } from '#/core/logger'
import { nullable, record, RecordReadException, text } from '#/core/record'
import { withTimeout } from '#/core/timeout'
import { AppVersionModel } from '#/models/app-version'
import { errorReporter } from '#/platform/error-reporter'
import { globalStorage } from '#/platform/preferences'
import { packageInfo, platform } from '#/platform/runtime'

type UpdateStatus = 'upToDate' | 'updateRecommended' | 'updateRequired' | 'needPatch'

/** The installed version compared with the versions that the backend names for this platform. */
export interface UpdateInfo {
  readonly status: UpdateStatus
  readonly currentVersion: string
  readonly latestVersion: string
  /** The oldest version that may still run. */
  readonly forceVersion: string
  /** The page in the app store. Empty if there is none yet. */
  readonly url: string
}

function computeUpdateStatus(current: string, force: string, latest: string): UpdateStatus {
  if (compareVersions(current, force) < 0) return 'updateRequired'
  return compareVersions(current, latest) < 0 ? 'updateRecommended' : 'upToDate'
}

/** The content of the columns `ios` and `android`. */
const PlatformVersion = record('PlatformVersion', {
  version: nullable(text),
  forceVersion: nullable(text),
  url: nullable(text),
})

async function fetchServerUpdateInfo(currentVersion: string, signal: AbortSignal): Promise<UpdateInfo | null> {
  const row = await publicQuery((db) => db.from('version').select('*').limit(1).abortSignal(signal).single())
  const { ios, android } = AppVersionModel.fromJson(row)
  const { version, forceVersion, url } = PlatformVersion.fromJson(platform() === 'ios' ? ios : android)
  if (version === null || forceVersion === null) return null
  const status = computeUpdateStatus(currentVersion, forceVersion, version)
  return { status, currentVersion, latestVersion: version, forceVersion, url: url ?? '' }
}

const cacheKey = 'check_update_last_info_v1'

/** Loads the last response and compares it with the installed version, which may have changed since. */
async function loadCachedInfo(currentVersion: string): Promise<UpdateInfo | null> {
  try {
    const stored = await globalStorage.loadData(cacheKey)
    if (!stored) return null
    const cached = JSON.parse(stored) as UpdateInfo
    return {
      ...cached,
      currentVersion,
      status: computeUpdateStatus(currentVersion, cached.forceVersion, cached.latestVersion),
    }
  } catch (error) {
    logger.debug('Loading the cached update info failed', error)
    return null
  }
}

async function checkUpdate(signal: AbortSignal): Promise<UpdateInfo | null> {
  const { version } = await packageInfo()
  try {
    const info = await fetchServerUpdateInfo(version, signal)
    if (info) void globalStorage.saveData(cacheKey, JSON.stringify(info))
    return info
  } catch (error) {
    logger.debug('Checking for updates failed, using the cached update info', error)
    if (error instanceof RecordReadException) {
      const tags = { 'checkUpdate.fallback': 'typeerror', 'checkUpdate.currentVersion': version }
      void errorReporter.captureException(error, { tags })
    }
    return loadCachedInfo(version)
  }
}

/** The data is null if the backend names no versions, or if the request failed and nothing is cached. */
export const checkUpdateProvider = queryOptions({
  queryKey: ['checkUpdateProvider'],
  queryFn: ({ signal }) => checkUpdate(signal),
})

/** In milliseconds. */
const TIMEOUT = 10_000

/** The check that the app's start waits for. Ignores cached data, but joins a running check. Rejects if there is no result. */
export async function runServerUpdateCheck(): Promise<UpdateInfo> {
  const check = queryClient.fetchQuery({ ...checkUpdateProvider, staleTime: ALWAYS_STALE })
  try {
    const info = await withTimeout(TIMEOUT, check, 'Server update check timed out')
    if (info) return info
    const body = 'The mandatory server update check returned no result'
    throw new BackendError('NetworkError', { status: 0, body })
  } catch (error) {
    logger.error('The update check at the start of the app failed', error)
    // Aborts a check that hangs, so that the next one sends a new request instead of joining it.
    await queryClient.cancelQueries(checkUpdateProvider)
    throw error
  }
}
