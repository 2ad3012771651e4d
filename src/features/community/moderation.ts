import { BackendError, invokeFunction } from '#/backend'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'

/** Whether a text may be published. While too many texts are looked at, each may. */
export async function checkContentModeration(text: string): Promise<boolean> {
  try {
    const answer = await invokeFunction('openai-moderation', { body: { text } })
    if (!isJsonObject(answer) || !isJsonObject(answer.data)) throw new TypeError('응답 데이터 형식이 올바르지 않습니다')
    return answer.data.flagged !== true
  } catch (error) {
    if (!(error instanceof BackendError) || error.status !== 429) throw error
    logger.warning('A text is published unseen', error)
    return true
  }
}
