import { query, queryClient } from '#/backend'
import { UNTIL_SIGN_OUT } from '#/backend/query-client'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { pause } from '#/core/pause'
import { withTimeout } from '#/core/timeout'
import type { CommentModel } from '#/models/comment'
import { Environment } from '#/platform/environment'
import { postJson, type JsonResponse } from '#/platform/http'

import { changeComment } from './comment-actions'

const attempts = 3
const repeats = 5
const timeLimit = 10_000

/** Asks once, and again while the service is too busy to answer. */
async function askService(body: object): Promise<JsonResponse> {
  const request = {
    url: `${Environment.translationService}/v2/translate`,
    headers: { Authorization: `DeepL-Auth-Key ${Environment.deeplApiKey}` },
    body,
  }
  for (let repeat = 0; ; repeat++) {
    const answer = await withTimeout(timeLimit, postJson(request), 'The translation did not come in time')
    if (answer.status !== 503 || repeat === repeats) return answer
    await pause(500 * 1.5 ** repeat)
  }
}

function readTranslation({ status, body }: JsonResponse): string {
  const translations = isJsonObject(body) && Array.isArray(body.translations) ? body.translations : []
  const [first] = translations as readonly unknown[]
  if (status < 400 && isJsonObject(first) && typeof first.text === 'string') return first.text
  throw new Error(`The translation service answered with status ${status}`)
}

async function translate(text: string, source: string, target: string): Promise<string> {
  if (!Environment.deeplApiKey.trim()) throw new Error('Community integration is disabled')
  for (let attempt = 1; ; attempt++) {
    try {
      return readTranslation(await askService({ text: [text], source_lang: source, target_lang: target }))
    } catch (error) {
      if (attempt === attempts) throw error
      logger.warning('A comment is translated once more', error)
      await pause(1_000)
    }
  }
}

/** For everybody who reads that language, where the backend lets a reader add to a comment. */
async function store({ commentId, content }: CommentModel, target: string, translation: string): Promise<void> {
  try {
    const stored = await query((db) => db.from('comments').select('content').eq('comment_id', commentId).single())
    // Others may have added theirs.
    const texts = isJsonObject(stored.content) ? stored.content : content
    const translated = { ...texts, [target]: translation }
    await query((db) =>
      db.from('comments').update({ content: translated }).eq('comment_id', commentId).is('deleted_at', null),
    )
  } catch (error) {
    logger.info('A translation was not stored', error)
  }
}

/** Translates what was said. Whether others will find it translated is no business of who reads it now; each one costs. */
export async function translateComment(comment: CommentModel, target: string): Promise<void> {
  const { commentId, content, locale } = comment
  const text = content?.[locale ?? '']
  if (!locale || typeof text !== 'string') throw new Error('Nobody knows in which language the comment is')
  const translation = await queryClient.fetchQuery({
    queryKey: ['translation', commentId, target],
    async queryFn() {
      const translated = await translate(text, locale, target)
      void store(comment, target, translated)
      return translated
    },
    gcTime: UNTIL_SIGN_OUT,
  })
  changeComment(commentId, (shown) => ({ content: { ...shown.content, [target]: translation } }))
}
