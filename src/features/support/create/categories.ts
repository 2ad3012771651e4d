/*
 * Defines the query for the active inquiry categories, sorted by `order_number`, with their label
 * and question template reduced to plain text.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { getLocaleTextFromJson } from '#/l10n'
import type { QnaCategory } from '#/models/support'

async function fetchCategories(): Promise<readonly QnaCategory[]> {
  const rows = await query((db) =>
    db.from('qna_categories').select('code,label,question_template').eq('active', true).order('order_number'),
  )
  // A category without a label text shows its code. An empty template becomes null, so choosing
  // that category leaves the content alone.
  return parseRows(rows, ({ code, label, question_template }) => ({
    code: code as string,
    label: getLocaleTextFromJson(label) || (code as string),
    questionTemplate: getLocaleTextFromJson(question_template) || null,
  }))
}

export const qnaCategoriesProvider = queryOptions({ queryKey: ['qnaCategoriesProvider'], queryFn: fetchCategories })
