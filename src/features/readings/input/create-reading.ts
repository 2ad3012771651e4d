import { isOutcomeUnknown, query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { refreshUserInfo } from '#/features/account'
import { artistBirthDate, ArtistModel } from '#/models/artist'
import { GoonghapModel } from '#/models/goonghap'

import { startProcessing } from '../processing'
import { dayOf } from '../readings'

export interface BirthData {
  /** As "1999-11-02". */
  readonly day: string
  /** One of the twelve `birthSlots`, "1" to "12". Null if unknown. */
  readonly slot: string | null
  readonly gender: string
}

/** Without a time zone, so that the date is the same everywhere. */
const midnight = (day: string) => `${day}T00:00:00.000`

function requireUser(): string {
  const userId = currentUserId()
  if (userId === null) throw new Error('User not authenticated')
  return userId
}

/** The columns that are equal in readings with the same result. The birth time needs `equalsOperator`. */
const matchingColumns = (artist: ArtistModel, { day, gender }: BirthData) => ({
  user_id: requireUser(),
  artist_id: artist.id,
  user_birth_date: midnight(day),
  gender,
})

/** An unknown birth time is null, which "eq" never matches. */
const equalsOperator = (slot: string | null) => (slot === null ? 'is' : 'eq')

/** Whether the user already has the same reading, and whether it scored 100. Failed readings do not count. */
export async function findSameReading(artist: ArtistModel, birth: BirthData) {
  const match = matchingColumns(artist, birth)
  const rows = await query((db) =>
    db
      .from('goonghap_results')
      .select('id,score')
      .match(match)
      .filter('user_birth_time', equalsOperator(birth.slot), birth.slot)
      .neq('status', 'error'),
  )
  return { exists: rows.length > 0, isPerfect: parseRows(rows, ({ score }) => score).includes(100) }
}

/** Stores the birth data, which prefills the form next time. An unknown birth time does not overwrite a stored one. */
export async function saveGoonghapBirthProfile({ day, slot, gender }: BirthData): Promise<void> {
  const id = requireUser()
  const updated_at = serverTimestamp()
  await query((db) =>
    db
      .from('user_profiles')
      .upsert({ id, gender, birth_date: midnight(day), ...(slot !== null && { birth_time: slot }), updated_at }),
  )
  await refreshUserInfo()
}

/** Inserts a reading and starts processing it. Resolves before that has finished. */
export async function createReading(artist: ArtistModel, birth: BirthData): Promise<GoonghapModel> {
  const match = matchingColumns(artist, birth)
  const birthDate = artistBirthDate(artist)
  if (!birthDate) throw new Error('Artist birth date is required for goonghap')
  const { user_id, artist_id, user_birth_date, gender } = match
  const row = await query((db) =>
    db
      .from('goonghap_results')
      .insert({
        user_id,
        artist_id,
        idol_birth_date: midnight(dayOf(birthDate)),
        user_birth_date,
        user_birth_time: birth.slot,
        gender,
        status: 'pending',
        is_paid: false,
      })
      .select()
      .single(),
  ).catch((error: unknown) => {
    if (!isOutcomeUnknown(error)) throw error
    // The row may have been inserted and only the response lost.
    return query((db) =>
      db
        .from('goonghap_results')
        .select()
        .match({ ...match, status: 'pending' })
        .filter('user_birth_time', equalsOperator(birth.slot), birth.slot)
        .limit(1)
        .single(),
    )
  })
  const reading = GoonghapModel.fromJson({ ...row, artist: ArtistModel.toJson(artist), i18n: [] })
  startProcessing(reading)
  return reading
}
