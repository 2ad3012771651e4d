import { Environment } from '#/platform/environment'

export const impressionId = /^[\da-f]{8}-[\da-f]{4}-[1-8][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i

const withoutEnding = (name = '') => name.replace(/\..*$/, '')

/** Older adverts name the file that was uploaded: by its id the playlist made of it is found. */
function uploadedFilm(path: string): string | undefined {
  if (!/(^|\/)ads\//.test(path)) return /\/videos\/output\/+([^/.]+)/.exec(path)?.[1]
  const names = path.split('/').filter(Boolean).map(withoutEnding)
  return names.find((name) => impressionId.test(name)) ?? names.at(-1)
}

/** Where a film can be played from; an empty text when there is none. */
export function rewriteVideoUrlIfNeeded(address: string | null): string {
  const film = uploadedFilm((address ?? '').replace(/[?#].*$/s, ''))
  const host = Environment.filmHost
  return film && host ? `${host}/quorvi/videos/output/${film}/master.m3u8` : (address ?? '')
}
