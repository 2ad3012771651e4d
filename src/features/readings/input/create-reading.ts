import { query } from '#/backend'
import { readEach } from '#/backend/read-each'
import { currentUserId } from '#/backend/session'
import { formatDateTime, now, toUtc } from '#/core/date-time'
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

/** Whether the person has read the same before, and whether it already reached all of 100. One that failed is none. */
export async function findSameReading(artist: ArtistModel, { day, slot, gender }: BirthData) {
  const userId = requireUser()
  const rows = await query((db) => {
    const same = db
      .from('goonghap_results')
      .select('id,score')
      .eq('user_id', userId)
      .eq('artist_id', artist.id)
      .eq('user_birth_date', midnight(day))
      .eq('gender', gender)
      .neq('status', 'error')
    return slot === null ? same.is('user_birth_time', null) : same.eq('user_birth_time', slot)
  })
  return { exists: rows.length > 0, isPerfect: readEach(rows, ({ score }) => score).includes(100) }
}

/** Keeps the birth data with the profile, which fills the form next time. A time that is not known replaces none. */
export async function saveGoonghapBirthProfile({ day, slot, gender }: BirthData): Promise<void> {
  const id = requireUser()
  const updated_at = formatDateTime(toUtc(now()))
  await query((db) =>
    db
      .from('user_profiles')
      .upsert({ id, gender, birth_date: midnight(day), ...(slot !== null && { birth_time: slot }), updated_at }),
  )
  await refreshUserInfo()
}

/** Asks for a reading. It is being worked out when this answers. */
export async function createReading(artist: ArtistModel, { day, slot, gender }: BirthData): Promise<GoonghapModel> {
  const user_id = requireUser()
  const birthDate = artistBirthDate(artist)
  if (!birthDate) throw new Error('Artist birth date is required for goonghap')
  const row = await query((db) =>
    db
      .from('goonghap_results')
      .insert({
        user_id,
        artist_id: artist.id,
        idol_birth_date: midnight(dayOf(birthDate)),
        user_birth_date: midnight(day),
        user_birth_time: slot,
        gender,
        status: 'pending',
        is_paid: false,
      })
      .select()
      .single(),
  )
  const reading = GoonghapModel.fromJson({ ...row, artist: ArtistModel.toJson(artist), i18n: [] })
  startProcessing(reading)
  return reading
}
