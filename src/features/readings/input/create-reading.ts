import { isOutcomeUnknown, query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { serverTimestamp } from '#/backend/server-clock'
import { currentUserId } from '#/backend/session'
import { refreshUserInfo } from '#/features/account'
import { artistBirthDate, ArtistModel } from '#/models/artist'
import { GoonghapModel } from '#/models/goonghap'

import { startProcessing } from '../processing'
import { dayOf } from '../readings'

/** What a person tells about themselves for a reading. */
export interface BirthData {
  /** As "1999-11-02". */
  readonly day: string
  /** One of twelve slots of two hours, "1" to "12"; `null` when it is not known. */
  readonly slot: string | null
  readonly gender: string
}

/** Without a zone: it is a day, and no moment. */
const midnight = (day: string) => `${day}T00:00:00.000`

function requireUser(): string {
  const userId = currentUserId()
  if (userId === null) throw new Error('User not authenticated')
  return userId
}

/** What two readings of one person have in common that say the same. */
const sameAs = (artist: ArtistModel, { day, gender }: BirthData) => ({
  user_id: requireUser(),
  artist_id: artist.id,
  user_birth_date: midnight(day),
  gender,
})
/** Nothing equals null, but a time that is not known is null. */
const equal = (slot: string | null) => (slot === null ? 'is' : 'eq')

/** Whether the person has read the same before, and whether it already reached all of 100. One that failed is none. */
export async function findSameReading(artist: ArtistModel, birth: BirthData) {
  const wish = sameAs(artist, birth)
  const rows = await query((db) =>
    db
      .from('goonghap_results')
      .select('id,score')
      .match(wish)
      .filter('user_birth_time', equal(birth.slot), birth.slot)
      .neq('status', 'error'),
  )
  return { exists: rows.length > 0, isPerfect: parseRows(rows, ({ score }) => score).includes(100) }
}

/** Keeps the birth data with the profile, which fills the form next time. A time that is not known replaces none. */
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

/** Asks for a reading. It is being worked out when this answers. */
export async function createReading(artist: ArtistModel, birth: BirthData): Promise<GoonghapModel> {
  const wish = sameAs(artist, birth)
  const birthDate = artistBirthDate(artist)
  if (!birthDate) throw new Error('Artist birth date is required for goonghap')
  const { user_id, artist_id, user_birth_date, gender } = wish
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
    // Only the answer may have been lost.
    return query((db) =>
      db
        .from('goonghap_results')
        .select()
        .match({ ...wish, status: 'pending' })
        .filter('user_birth_time', equal(birth.slot), birth.slot)
        .limit(1)
        .single(),
    )
  })
  const reading = GoonghapModel.fromJson({ ...row, artist: ArtistModel.toJson(artist), i18n: [] })
  startProcessing(reading)
  return reading
}
