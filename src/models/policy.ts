/*
 * Parses the terms and the privacy policy, singly or as a set of four. Both records are built from
 * the same `document` fields, so a change there affects both.
 */
import { record, text, type RecordOf } from '#/core/record'

/** `content` is Markdown. */
const document = { content: text, version: text }

export const TermsModel = record('TermsModel', document)
export type TermsModel = RecordOf<typeof TermsModel>

export const PrivacyModel = record('PrivacyModel', document)
export type PrivacyModel = RecordOf<typeof PrivacyModel>

export const PolicyModel = record('PolicyModel', {
  privacyEn: PrivacyModel,
  termsEn: TermsModel,
  privacyKo: PrivacyModel,
  termsKo: TermsModel,
})
export type PolicyModel = RecordOf<typeof PolicyModel>
