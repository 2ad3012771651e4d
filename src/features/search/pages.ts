import type { InfiniteData } from '@tanstack/react-query'

import { rowsOf, type Page } from '#/backend/pages'

/** Typing back and forth asks once. */
export const KEPT_FOR_A_SEARCH = 300_000

/** Artists and boards have names of their own in these languages; everybody else reads the English ones. */
export const sortingLanguage = (locale: string): string => /^(ko|ja|zh)/.exec(locale)?.[0] ?? 'en'

/** For `select` of a list in pages: what has been shown does not come again further down. */
export const withoutRepeats =
  <Row>(idOf: (row: Row) => unknown) =>
  <Place, Start>(data: InfiniteData<Page<Row, Place>, Start>) => {
    const seen = new Set<unknown>()
    const isNew = (row: Row) => seen.size < seen.add(idOf(row)).size
    const { pages, pageParams } = rowsOf(data)
    return { pageParams, pages: pages.map((page) => page.filter(isNew)) }
  }
