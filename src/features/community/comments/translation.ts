import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { withTimeout } from '#/core/timeout'
import type { CommentModel } from '#/models/comment'
import { Environment } from '#/platform/environment'
import { postJson, type JsonResponse } from '#/platform/http'

const MAX_ATTEMPTS = 3
const MAX_RETRIES_WHILE_BUSY = 5
/** In milliseconds. */
const TIMEOUT = 10_000

/** Sends the request, and retries with exponential back-off while the service is too busy (503). */
async function callService(body: object): Promise<JsonResponse> {
  const request = {
    url: `${Environment.translationService}/v2/translate`,
    headers: { Authorization: `DeepL-Auth-Key ${Environment.deeplApiKey}` },
    body,
  }
  for (let retry = 0; ; retry++) {
    const response = await withTimeout(TIMEOUT, postJson(request), 'The translation timed out')
    if (response.status !== 503 || retry === MAX_RETRIES_WHILE_BUSY) return response
    await pause(500 * 1.5 ** retry)
  }
}

function parseTranslation({ status, body }: JsonResponse): string {
  const translations = isJsonObject(body) && Array.isArray(body.translations) ? body.translations : []
  const [first] = translations as readonly unknown[]
  if (status < 400 && isJsonObject(first) && typeof first.text === 'string') return first.text
  throw new Error(`The translation service responded with status ${status}`)
}

async function translate(text: string, source: string, target: string): Promise<string> {
  if (!Environment.deeplApiKey.trim()) throw new Error('Community integration is disabled')
  for (let attempt = 1; ; attempt++) {
    try {
      return parseTranslation(await callService({ text: [text], source_lang: source, target_lang: target }))
    } catch (error) {
      if (attempt === MAX_ATTEMPTS) throw error
      logger.warning(`Translating a comment failed (attempt ${attempt}/${MAX_ATTEMPTS})`, error)
      await pause(1_000)
    }
  }
}

/** Adds the translation to the comment for all readers. Backends that let only authors change a comment reject it. */
async function store({ commentId, content }: CommentModel, target: string, translation: string): Promise<void> {
  try {
    const stored = await query((db) => db.from('comments').select('content').eq('comment_id', commentId).single())
    // Other readers may have added languages since the comment was fetched.
    const texts = isJsonObject(stored.content) ? stored.content : content
    const translated = { ...texts, [target]: translation }
    await query((db) =>
      db.from('comments').update({ content: translated }).eq('comment_id', commentId).is('deleted_at', null),
    )
  } catch (error) {
    logger.info('Storing a translation failed', error)
  }
}

async function fetchTranslation(comment: CommentModel, target: string): Promise<string> {
  const { content, locale } = comment
  const stored = content?.[target]
  if (typeof stored === 'string') return stored
  const text = content?.[locale ?? '']
  if (!locale || typeof text !== 'string') throw new Error('The language of the comment is unknown')
  const translation = await translate(text, locale, target)
  void store(comment, target, translation)
  return translation
}

interface Translation {
  readonly text: string
  /** Whether the reader sees it instead of the original. */
  readonly isShown: boolean
}

/** Cached apart from the lists of comments: a refetched list lacks the translation if the backend did not store it. */
export const translationProvider = (comment: CommentModel, target: string) =>
  queryOptions({
    queryKey: ['translation', comment.commentId, target],
    queryFn: async (): Promise<Translation> => ({ text: await fetchTranslation(comment, target), isShown: true }),
  })
