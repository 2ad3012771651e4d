import { invokeFunction, isRejected } from '#/backend'
import { currentUserId, onUserChange } from '#/backend/session'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { ContractError } from '#/core/money'
import { record, text, type RecordOf } from '#/core/record'
import { refreshBalances } from '#/features/wallet'
import { InternalShortformViewResponse } from '#/models/ad-reward'
import { storedList } from '#/platform/preferences/stored-list'
import { onResume } from '#/platform/runtime'

import type { ShortformAd } from './shortform-ad'

/** An ad that was watched to its end. Stored until the server has responded to the report. */
const UnsentView = record('UnsentView', { id: text, owner: text, viewToken: text })
type UnsentView = RecordOf<typeof UnsentView>

const unsentViews = storedList('watched_films', UnsentView)

const save = (view: UnsentView) =>
  unsentViews.change((before) => (before.some(({ id }) => id === view.id) ? before : [...before, view]))
const remove = (view: UnsentView) => unsentViews.change((before) => before.filter(({ id }) => id !== view.id))

async function send(view: UnsentView, timeout?: number): Promise<InternalShortformViewResponse> {
  if (currentUserId() !== view.owner) throw new Error('Ad reward owner changed before view callback')
  try {
    const json = await invokeFunction('callback-ad-shortform-view', { body: { token: view.viewToken }, timeout })
    // Before the strict parser, which rejects a response with a new key. A faulty gateway's 200 has no impression id.
    if (isJsonObject(json) && 'impression_id' in json) await remove(view)
    return InternalShortformViewResponse.fromJson(json)
  } catch (error) {
    if (isRejected(error)) await remove(view)
    throw error
  }
}

/**
 * Reports to the server that an ad was watched to its end. Idempotent: the server grants one reward for each ad. The
 * report is stored until the server has responded, so it survives a restart.
 */
export async function reportView(
  { owner, reference, viewToken }: ShortformAd,
  timeout?: number,
): Promise<InternalShortformViewResponse> {
  const view = { id: reference.id, owner, viewToken }
  await save(view)
  const response = await send(view, timeout)
  if (response.impressionId !== reference.id) {
    throw new ContractError('callback impression_id does not match issued impression')
  }
  return response
}

/** Sends the signed-in user's reports that were cut off by a lost connection or a closed application. */
async function sendStoredReports(): Promise<void> {
  const own = (await unsentViews.read()).filter(({ owner }) => owner === currentUserId())
  if (own.length === 0) return
  const reports = await Promise.allSettled(own.map((view) => send(view)))
  for (const one of reports)
    if (one.status === 'rejected') logger.warning('callback-ad-shortform-view failed', one.reason)
  await refreshBalances()
}

/** Sends the stored reports now, at each sign-in and when the application resumes. The candy shows in the balance. */
export function reportUnsentViews(): Promise<void> {
  onUserChange(() => void sendStoredReports())
  onResume(() => void sendStoredReports())
  return sendStoredReports()
}
