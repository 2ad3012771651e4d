/*
 * Searches boards in the backend, one page at a time. `searchBoards` trims the text and builds the
 * options of an infinite query, whose pages `fetchBoards` reads by row offset. Offsets shift when
 * boards are added meanwhile, so `select` drops the repeated ones.
 */
import { query } from '#/backend'
import { infiniteList, withoutDuplicates, type Page } from '#/backend/pagination'
import { parseValidRows } from '#/backend/parse-rows'
import { ilikePattern } from '#/backend/postgrest-filter'
import { isSearchableQuery } from '#/core/text-search'
import { BOARD_LANGUAGES, BoardModel } from '#/models/board'

import { SEARCH_CACHE_TIME, sortingLanguage } from './searches'

const PAGE_SIZE = 20

const columns = 'name,board_id,artist_id,description,is_official,features,artist!inner(*,artist_group(*))'

async function fetchBoards(text: string, language: string, start: number): Promise<Page<BoardModel, number>> {
  // Empty text passes, since it lists all boards; text with nothing to search for ends the list
  // without a request.
  if (text !== '' && !isSearchableQuery(text)) return { rows: [], next: null }
  const last = { nullsFirst: false }
  // The sorting language is short while a board's code may have a region: 'zh' has to find
  // 'zh_CN'.
  const ownLanguage = BOARD_LANGUAGES.find((code) => code.startsWith(language))
  const rows = await query((db) => {
    const boards = db.from('boards').select(columns).neq('artist_id', 0).eq('status', 'approved')
    const found = text
      ? boards
          .or(BOARD_LANGUAGES.map((code) => `name->>${code}.ilike.${ilikePattern(text)}`).join(','))
          .order(`name->>${ownLanguage}`, last)
      : boards.order(`artist(name->>${language})`, last)
    // The id comes last to settle ties. Without it, equal rows could change places between two
    // requests and be missed or repeated.
    return found
      .order('is_official', { ascending: false, ...last })
      .order('order', last)
      .order('board_id')
      .range(start, start + PAGE_SIZE - 1)
  })
  // Counts the raw rows, not the parsed ones: if 2 of 20 are invalid, 18 are shown and the next
  // page still starts 20 further on. A last page of exactly 20 costs one more request.
  return { rows: parseValidRows(rows, BoardModel.fromJson), next: rows.length < PAGE_SIZE ? null : start + PAGE_SIZE }
}

const withoutDuplicateBoards = withoutDuplicates((board: BoardModel) => board.boardId)

/** For a `PagedList`. Lists the approved boards whose name contains the query, or all of them sorted by artist. */
export function searchBoards(input: string, userId: string | null, locale: string) {
  const [text, language] = [input.trim(), sortingLanguage(locale)]
  return {
    ...infiniteList(['searchBoards', userId, language, text], (start: number | null) =>
      fetchBoards(text, language, start ?? 0),
    ),
    select: withoutDuplicateBoards,
    staleTime: SEARCH_CACHE_TIME,
    gcTime: SEARCH_CACHE_TIME,
  }
}
