/** In milliseconds. A user who types and deletes causes only one request for each text. */
export const SEARCH_CACHE_TIME = 300_000

/** Artists and boards only have names in these languages and in English, which all other users read. */
export const sortingLanguage = (locale: string): string => /^(ko|ja|zh)/.exec(locale)?.[0] ?? 'en'
