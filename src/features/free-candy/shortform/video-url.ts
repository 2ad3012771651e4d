import { Environment } from '#/platform/environment'

export const impressionId = /^[\da-f]{8}-[\da-f]{4}-[1-8][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/i

const withoutExtension = (name = '') => name.replace(/\..*$/, '')

/** Returns the id of an uploaded video. Older ads have the path of its file ("ads/…") instead of its playlist. */
function uploadedVideoId(path: string): string | undefined {
  if (!/(^|\/)ads\//.test(path)) return /\/videos\/output\/+([^/.]+)/.exec(path)?.[1]
  const names = path.split('/').filter(Boolean).map(withoutExtension)
  return names.find((name) => impressionId.test(name)) ?? names.at(-1)
}

/** Returns the URL of the playlist for an uploaded video, and any other URL unchanged. Null becomes an empty string. */
export function rewriteVideoUrlIfNeeded(url: string | null): string {
  const id = uploadedVideoId((url ?? '').replace(/[?#].*$/s, ''))
  const host = Environment.filmHost
  return id && host ? `${host}/quorvi/videos/output/${id}/master.m3u8` : (url ?? '')
}
