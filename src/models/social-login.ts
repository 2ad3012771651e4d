import { json, nullable, record, text, type RecordOf } from '#/core/record'

/** What a sign-in with another company's account gives; `userData` holds the email and the name, where known. */
export const SocialLoginResult = record('SocialLoginResult', {
  idToken: nullable(text),
  accessToken: nullable(text),
  userData: json,
})
export type SocialLoginResult = RecordOf<typeof SocialLoginResult>
