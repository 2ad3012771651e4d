/*
 * Describes a user profile in which every field may be null, together with the pair of consent
 * times nested in it. Each constant shares its name with a type derived from it through RecordOf,
 * so a field is declared once.
 */
import { bool, dateTime, int, nullable, record, text, type RecordOf } from '#/core/record'

/** When the user accepted the terms of use and the privacy policy. */
export const UserAgreement = record('UserAgreement', {
  terms: dateTime,
  privacy: dateTime,
})
export type UserAgreement = RecordOf<typeof UserAgreement>

export const UserProfilesModel = record('UserProfilesModel', {
  id: nullable(text),
  nickname: nullable(text),
  avatarUrl: nullable(text),
  countryCode: nullable(text),
  deletedAt: nullable(dateTime),
  userAgreement: nullable(UserAgreement),
  isAdmin: nullable(bool),
  isSuperAdmin: nullable(bool),
  starCandy: nullable(int),
  starCandyBonus: nullable(int),
  orzaCandy: nullable(int),
  birthDate: nullable(dateTime),
  gender: nullable(text),
  birthTime: nullable(text),
})
export type UserProfilesModel = RecordOf<typeof UserProfilesModel>
