/*
 * Loads the policy texts in one request and picks the newest row for each pair of type and
 * language.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { PolicyModel } from '#/models/policy'

/** Fetches the latest versions. */
async function fetchPolicy(): Promise<PolicyModel> {
  const rows = await query((db) =>
    db.from('policy').select('type,language,content,version').order('created_at', { ascending: false }),
  )
  const texts = parseRows(rows, (row) => row)
  // `find` returns the first hit, which is the newest only because the rows come sorted by
  // `created_at`, latest first. Without a row for the pair the result is undefined.
  const newest = (type: string, language: string) => texts.find((row) => row.type === type && row.language === language)
  return PolicyModel.fromJson({
    terms_ko: newest('terms', 'ko'),
    terms_en: newest('terms', 'en'),
    privacy_ko: newest('privacy', 'ko'),
    privacy_en: newest('privacy', 'en'),
  })
}

export const asyncPolicyProvider = queryOptions({ queryKey: ['asyncPolicyProvider'], queryFn: fetchPolicy })
