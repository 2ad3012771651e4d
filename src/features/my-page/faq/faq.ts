/*
 * Reads the published questions and the active categories, and offers them as one query result.
 * Rich answers stay in it as raw JSON for all languages, and richAnswer picks one when a card
 * renders, so a change of language needs no new request.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { isJsonObject, type JsonObject, type JsonValue } from '#/core/json'
import { int, json, nullable, record, text, type RecordOf } from '#/core/record'
import { normalizeLanguageKey } from '#/l10n'
import { tolerantTexts } from '#/models/tolerant-texts'

const Question = record('Question', {
  id: int,
  category: nullable(text),
  question: nullable(tolerantTexts),
  answer: nullable(tolerantTexts),
  answerDelta: nullable(json),
})
export type Question = RecordOf<typeof Question>

const Category = record('Category', { code: nullable(text), label: nullable(tolerantTexts) })
export type Category = RecordOf<typeof Category>

/** The filter that comes before the categories and shows all questions. */
export const ALL = 'ALL'

/**
 * The highest number comes first and rows without one come last: 3, 1, null.
 */
const byOrder = { ascending: false, nullsFirst: false }

async function fetchQuestions(): Promise<readonly Question[]> {
  const rows = await query((db) => db.from('faqs').select('*').eq('status', 'PUBLISHED').order('order_number', byOrder))
  return parseRows(rows, Question.fromJson)
}

async function fetchCategories(): Promise<readonly Category[]> {
  const rows = await query((db) =>
    db
      .from('faq_categories')
      .select('code,label,order_number,active')
      .eq('active', true)
      .order('order_number', byOrder),
  )
  return parseRows(rows, Category.fromJson)
}

export const faqProvider = queryOptions({
  queryKey: ['faqProvider'],
  queryFn: async () => {
    // If either request fails, the whole query fails, so the page never gets questions without
    // their categories.
    const [questions, categories] = await Promise.all([fetchQuestions(), fetchCategories()])
    return { questions, categories }
  },
})

/** Returns the rich text answer, with English and Korean as fallbacks. Undefined if there is only plain text. */
export function richAnswer({ answerDelta }: Question, language: string): JsonValue | undefined {
  const answers = answerDelta as JsonObject | null
  // For zh_TW the order is zh_TW, zh-TW, en, ko. Entries that are missing or not objects are
  // skipped, and so is everything if the column is null.
  const delta = [language, normalizeLanguageKey(language), 'en', 'ko'].map((code) => answers?.[code]).find(isJsonObject)
  // An object without ops counts as an empty rich answer, not as a missing one.
  return delta && (delta.ops ?? [])
}
