import { invokeFunction, isRejected } from '#/backend'
import { currentUserId, onUserChange } from '#/backend/session'
import { logger } from '#/core/logger'
import { ContractError } from '#/core/money'
import { record, text, type RecordOf } from '#/core/record'
import { refreshBalances } from '#/features/wallet'
import { InternalShortformViewResponse } from '#/models/ad-reward'
import { storedList } from '#/platform/preferences/stored-list'
import { onResume } from '#/platform/runtime'

import type { ShortformAd } from './shortform-ad'

/** A film that was watched to its end, and of which the server may not have heard. */
const WatchedFilm = record('WatchedFilm', { id: text, owner: text, viewToken: text })
type WatchedFilm = RecordOf<typeof WatchedFilm>

const films = storedList('watched_films', WatchedFilm)

const keep = (film: WatchedFilm) =>
  films.change((before) => (before.some(({ id }) => id === film.id) ? before : [...before, film]))
const forget = (film: WatchedFilm) => films.change((before) => before.filter(({ id }) => id !== film.id))

async function report(film: WatchedFilm, timeout?: number): Promise<unknown> {
  if (currentUserId() !== film.owner) throw new Error('Ad reward owner changed before view callback')
  try {
    const answer = await invokeFunction('callback-ad-shortform-view', { body: { token: film.viewToken }, timeout })
    await forget(film)
    return answer
  } catch (error) {
    if (isRejected(error)) await forget(film)
    throw error
  }
}

/**
 * Tells the server that a film was watched. The same film counts once, so that a lost answer may be asked for again; it
 * is written down until there is one.
 */
export async function reportView(
  { owner, reference, viewToken }: ShortformAd,
  timeout?: number,
): Promise<InternalShortformViewResponse> {
  const film = { id: reference.id, owner, viewToken }
  await keep(film)
  const view = InternalShortformViewResponse.fromJson(await report(film, timeout))
  if (view.impressionId !== reference.id) {
    throw new ContractError('callback impression_id does not match issued impression')
  }
  return view
}

/** Tells of what nobody could be told of: the network was gone, or the application was closed. */
async function reportUnheard(): Promise<void> {
  const own = (await films.read()).filter(({ owner }) => owner === currentUserId())
  if (own.length === 0) return
  const reports = await Promise.allSettled(own.map((film) => report(film)))
  for (const one of reports) if (one.status === 'rejected') logger.warning('A film was not told of yet', one.reason)
  await refreshBalances()
}

/** From now on no candy for a film is lost: it shows in the balance as soon as the server knows. */
export function reportUnsentViews(): Promise<void> {
  onUserChange(() => void reportUnheard())
  onResume(() => void reportUnheard())
  return reportUnheard()
}
