/** Typing back and forth asks once. */
export const SEARCH_CACHE_TIME = 300_000

/** Artists and boards have names of their own in these languages; everybody else reads the English ones. */
export const sortingLanguage = (locale: string): string => /^(ko|ja|zh)/.exec(locale)?.[0] ?? 'en'
