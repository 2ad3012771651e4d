import { isJsonObject, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { getJson, postJson, type JsonResponse } from '#/platform/http'

const service = () => `${Environment.linkService}/v1/url`

async function read(milliseconds: number, answer: Promise<JsonResponse>): Promise<JsonObject> {
  const { status, body } = await withTimeout(milliseconds, answer, 'The link service did not answer')
  return status === 200 && isJsonObject(body) ? body : {}
}

/** Asks the link service for a short address that opens `desktopUrl` in the application or, without it, on the web. */
export async function createBranchLink(title: string | null, desktopUrl: string): Promise<string> {
  logger.info(`Creating Branch link: ${title}, ${desktopUrl}`)
  const body = { branch_key: Environment.branchKey, data: { title, $desktop_url: desktopUrl } }
  const { url } = await read(3_000, postJson({ url: service(), headers: {}, body }))
  if (typeof url === 'string') return url
  throw new Error('Failed to create Branch link')
}

/** Asks the link service where one of its short addresses leads. */
export async function readBranchLink(url: string): Promise<string> {
  const query = new URLSearchParams({ url, branch_key: Environment.branchKey })
  const { data } = await read(10_000, getJson(`${service()}?${query}`))
  if (isJsonObject(data) && typeof data.$desktop_url === 'string') return data.$desktop_url
  throw new Error('The Branch link leads nowhere')
}
