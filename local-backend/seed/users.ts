/*
 * Defines a fixed set of accounts and writes them with their agreements, bookmarks and device
 * bans. `users` is shared state: both functions here and the vote seed take ids from it. seedUsers
 * must run before seedWithdrawals, which changes accounts that already exist. Dates count from the
 * moment of seeding.
 */
import type { Database } from '../server/database'
import { insertRows } from './rows'
import { inDays } from './times'

/**
 * The number fills the last 12 digits, so an id is the same on every run: 6 gives
 * 00000000-0000-4000-8000-000000000006. Two users must not share a number.
 */
const idOf = (number: number) => `00000000-0000-4000-8000-${String(number).padStart(12, '0')}`

/** All users can sign in by email with the password "fan", or with a provider's id token for their email. */
const user = (number: number, email: string, nickname: string, picture: number | null, provider = 'google') => ({
  id: idOf(number),
  email: `${email}@fans.test`,
  nickname,
  avatar: picture && `avatar/${picture}.svg`,
  provider,
})

export const users = {
  new: user(1, 'new', '새로온별', null, 'kakao'),
  rich: user(2, 'rich', '하루한곡', 44),
  rich2: user(3, 'rich2', '첫줄예매', 62, 'apple'),
  poor: user(4, 'poor', '동전지갑', 49, 'kakao'),
  withdrawn: user(5, 'withdrawn', '지난겨울', 15),
  returning: user(9, 'returning', '돌아온봄', 17), // withdrawn long enough ago to join again
  admin: user(6, 'admin', '쿼르비 운영팀', 35),
  bare: user(7, 'bare', '', null), // without a profile
  longtime: user(8, 'longtime', '열해째별', 71),
  haneul: user(11, 'haneul', '하늘우체통', 20, 'kakao'),
  mika: user(12, 'mika', 'ミカ', 89),
  olivia: user(13, 'olivia', 'olivia.k', 50, 'apple'),
}

export async function seedUsers(database: Database): Promise<void> {
  const all = Object.values(users)
  // The position in `users`, not the number in the id, sets the age: the first account is 200 days
  // old, the twelfth 189.
  const accounts = all.map(({ id, email, nickname, avatar, provider }, at) => ({
    id,
    email,
    provider,
    provider_id: email,
    encrypted_password: null,
    raw_app_meta_data: {},
    raw_user_meta_data: { name: nickname, avatar_url: avatar },
    created_at: inDays(-200 + at),
    updated_at: inDays(-200 + at),
  }))
  await insertRows(database, 'auth.users', accounts)
  // Nothing here inserts profiles, so this relies on rows that exist once the accounts do. Two
  // statements can share one text only because no values are passed with them.
  await database.rows(`
    update auth.users set encrypted_password = auth.password_hash('fan');
    update user_profiles set country_code = 'KR', language = 'ko'`)
  await database.rows('update user_profiles set is_admin = true, is_super_admin = true where id = $1', [users.admin.id])

  await database.rows('delete from user_profiles where id = $1', [users.bare.id])

  const agreed = inDays(-100)
  // `new` and `bare` stay without an agreement.
  const agreements = all.filter(({ id }) => id !== users.new.id && id !== users.bare.id)
  await insertRows(
    database,
    'user_agreement',
    agreements.map(({ id }) => ({ id, terms: agreed, privacy: agreed })),
  )
  await insertRows(database, 'artist_user_bookmark', [
    ...[1, 3, 6, 14, 26].map((artist, at) => ({ artist_id: artist, user_id: users.rich.id, created_at: inDays(-at) })),
    { artist_id: 4, user_id: users.rich2.id, created_at: inDays(-3) },
  ])
  // A device can have several rows, and a null `unbanned_at` leaves a ban open:
  // banned-again-device has one lifted ban and one open.
  await insertRows(database, 'device_bans', [
    { device_id: 'banned-device', reason: 'several accounts', banned_at: inDays(-9), unbanned_at: null },
    { device_id: 'forgiven-device', reason: 'by mistake', banned_at: inDays(-30), unbanned_at: inDays(-28) },
    { device_id: 'banned-again-device', reason: 'by mistake', banned_at: inDays(-30), unbanned_at: inDays(-28) },
    { device_id: 'banned-again-device', reason: 'emulator', banned_at: inDays(-2), unbanned_at: null },
  ])
}

/** Run this last: it deletes rows of the other seeds. */
export async function seedWithdrawals(database: Database): Promise<void> {
  // `forgotten_at` falls 30 days after `deleted_at`: 20 gives a date 10 days ahead, 40 one that
  // passed 10 days ago.
  for (const [{ id }, days] of [
    [users.withdrawn, 20],
    [users.returning, 40],
  ] as const) {
    // The withdrawal comes first, so that the two updates have the last word on the dates.
    await database.rows('select server.withdraw($1)', [id])
    await database.rows('update user_profiles set deleted_at = $2 where id = $1', [id, inDays(-days)])
    await database.rows('update auth.users set forgotten_at = $2 where id = $1', [id, inDays(30 - days)])
  }
}
