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

/** How the installed version stands to what the backend says about this platform. */
export interface UpdateInfo {
  readonly status: UpdateStatus
  readonly currentVersion: string
  readonly latestVersion: string
  /** The oldest version that may still run. */
  readonly forceVersion: string
  /** The store page; empty when there is none yet. */
  readonly url: string
}

function computeUpdateStatus(current: string, force: string, latest: string): UpdateStatus {
  if (compareVersions(current, force) < 0) return 'updateRequired'
  return compareVersions(current, latest) < 0 ? 'updateRecommended' : 'upToDate'
}

/** What the backend says about one platform. */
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

/** What the backend last said, compared with the version that is installed now. */
async function lastKnown(currentVersion: string): Promise<UpdateInfo | null> {
  try {
    const stored = await globalStorage.loadData(cacheKey)
    if (!stored) return null
    const known = JSON.parse(stored) as UpdateInfo
    return {
      ...known,
      currentVersion,
      status: computeUpdateStatus(currentVersion, known.forceVersion, known.latestVersion),
    }
  } catch (error) {
    logger.debug('The last answer about updates cannot be read', error)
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
    logger.debug('The check for updates failed: the last answer stands in', error)
    if (error instanceof RecordReadException) {
      const tags = { 'checkUpdate.fallback': 'typeerror', 'checkUpdate.currentVersion': version }
      void errorReporter.captureException(error, { tags })
    }
    return lastKnown(version)
  }
}

/** `null` while nothing is known about updates. */
export const checkUpdateProvider = queryOptions({
  queryKey: ['checkUpdateProvider'],
  queryFn: ({ signal }) => checkUpdate(signal),
})

const timeLimit = 10_000

/** The check that the start waits for: it asks anew, joins one that is running, and never goes without an answer. */
export async function runServerUpdateCheck(): Promise<UpdateInfo> {
  const check = queryClient.fetchQuery({ ...checkUpdateProvider, staleTime: ALWAYS_STALE })
  try {
    const info = await withTimeout(timeLimit, check, 'Server update check timed out')
    if (info) return info
    const body = 'The mandatory server update check returned no result'
    throw new BackendError('NetworkError', { status: 0, body })
  } catch (error) {
    logger.error('The server was not asked for updates', error)
    // One that hangs ends here, so that the next check asks anew in place of joining it.
    await queryClient.cancelQueries(checkUpdateProvider)
    throw error
  }
}
