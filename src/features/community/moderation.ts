import { BackendError, invokeFunction } from '#/backend'
import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'

/** Whether a text may be published. If the moderation service is overloaded (429), every text may. */
export async function checkContentModeration(text: string): Promise<boolean> {
  try {
    const response = await invokeFunction('openai-moderation', { body: { text } })
    if (!isJsonObject(response) || !isJsonObject(response.data))
      throw new TypeError('응답 데이터 형식이 올바르지 않습니다')
    return response.data.flagged !== true
  } catch (error) {
    if (!(error instanceof BackendError) || error.status !== 429) throw error
    logger.warning('openai-moderation is overloaded, the text is published unchecked', error)
    return true
  }
}
