/*
 * Loads the fortune of an artist for one year, from the translations first and then from the
 * Korean table. Both rows include the artist and go through the same parser.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { FortuneModel } from '#/models/fortune'

async function fetchFortune(artistId: number, year: number, language: string): Promise<FortuneModel> {
  if (language !== 'ko') {
    const translation = await query((db) =>
      db
        .from('fortune_telling_i18n')
        .select('*, artist(*)')
        .eq('artist_id', artistId)
        .eq('year', year)
        .eq('language', language)
        .maybeSingle(),
    )
    // Without a translation `maybeSingle` gives null, and the Korean query below runs.
    if (translation) return FortuneModel.fromJson(translation)
  }
  const korean = await query((db) =>
    db.from('fortune_telling').select('*, artist(*)').eq('artist_id', artistId).eq('year', year).maybeSingle(),
  )
  // Throwing makes the query fail, so the page offers a retry.
  if (!korean) throw new Error(`Artist ${artistId} has no fortune for ${year}`)
  return FortuneModel.fromJson(korean)
}

/** Falls back to Korean if there is no translation. */
export const getFortuneProvider = (artistId: number, year: number, language = 'ko') =>
  queryOptions({
    queryKey: ['getFortuneProvider', artistId, year, language],
    // A Korean fallback is cached under the language that was requested.
    queryFn: () => fetchFortune(artistId, year, language),
  })
