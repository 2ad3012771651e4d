import { findMatchingName } from '#/core/text-search'

import { getLocaleTextFromJson } from './language-maps'
import { currentLocale } from './texts'

/** The name in the language in which a query is found in it, else as the person reads it. */
export const findMatchingLocalizedName = (
  name: Parameters<typeof getLocaleTextFromJson>[0],
  query: string,
  locale = currentLocale(),
) => findMatchingName(name, query, ['ko', 'en', 'ja', 'zh_CN', 'zh-TW']) ?? getLocaleTextFromJson(name, locale)
