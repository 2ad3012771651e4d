/*
 * Fetches the published notices or a single one from the backend, parses the rows into typed
 * records and derives what is displayed: the order, the local day and whether a text exists in a
 * language. Fields other than the id may be null, and a notice without a date gets an empty day.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { formatDateTime } from '#/core/date-time'
import { bool, dateTime, int, nullable, record, type RecordOf } from '#/core/record'
import { tolerantTexts } from '#/models/tolerant-texts'

import { helpText } from '../help-text'

/** An announcement by the operators. */
export const Notice = record('Notice', {
  id: int,
  isPinned: nullable(bool),
  title: nullable(tolerantTexts),
  content: nullable(tolerantTexts),
  createdAt: nullable(dateTime),
})
export type Notice = RecordOf<typeof Notice>

async function fetchPublishedNotices(): Promise<readonly Notice[]> {
  const rows = await query((db) =>
    db
      .from('notices')
      .select('*')
      .eq('status', 'PUBLISHED')
      .order('created_at', { ascending: false, nullsFirst: false }),
  )
  const notices = parseRows(rows, Notice.fromJson)
  // Both filters keep the order of the query, so each group stays newest first with undated
  // notices last. A null isPinned counts as not pinned.
  return [...notices.filter(({ isPinned }) => isPinned), ...notices.filter(({ isPinned }) => !isPinned)]
}

async function fetchNotice(id: number): Promise<Notice | null> {
  const row = await query((db) => db.from('notices').select('*').eq('id', id).maybeSingle())
  // An id without a row gives null rather than an error.
  return row && Notice.fromJson(row)
}

/** Pinned notices first, then the latest. */
export const publishedNoticesProvider = queryOptions({
  queryKey: ['publishedNoticesProvider'],
  queryFn: fetchPublishedNotices,
})

/**
 * The id is part of the key, so each notice is cached on its own.
 */
export const noticeProvider = (id: number) =>
  queryOptions({ queryKey: ['noticeProvider', id], queryFn: () => fetchNotice(id) })

/** The local date, so that "tonight" in a notice means the reader's day. */
export const dayOf = ({ createdAt }: Notice): string =>
  createdAt ? formatDateTime({ ...createdAt, isUtc: false }).slice(0, 10) : ''

/** Notices can be limited to some languages. */
export const hasText = ({ title, content }: Notice, language: string): boolean =>
  Boolean(helpText(title, language) || helpText(content, language))
