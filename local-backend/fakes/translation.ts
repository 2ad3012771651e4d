/*
 * Answers translation requests on one POST route without calling any outside service. A request
 * must carry the configured key in its `authorization` header, or it ends with 403 before its body
 * is read.
 */
import { Hono } from 'hono'

import configuration from '../../config/local.json'
import { objectOf } from '../server/body'

/** The translation service. It translates nothing, and only adds the target language: "[en] 안녕". */
export function routes(): Hono {
  const service = new Hono()
  service.post('/v2/translate', async (context) => {
    const key = `DeepL-Auth-Key ${configuration.api_keys.deepl}`
    if (context.req.header('authorization') !== key) return context.json({ message: 'Forbidden' }, 403)
    const { text, target_lang } = await objectOf(context.req.raw)
    if (!Array.isArray(text) || typeof target_lang !== 'string') {
      return context.json({ message: 'text must be a list, target_lang a language' }, 400)
    }
    // Gives one result per entry in the order of `text`, so that callers can match them by
    // position.
    return context.json({ translations: text.map((one) => ({ text: `[${target_lang}] ${one}` })) })
  })
  return service
}
