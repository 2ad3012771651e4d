import { isJsonObject, type JsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { getJson, postJson, type JsonResponse } from '#/platform/http'

const service = () => `${Environment.linkService}/v1/url`

async function read(milliseconds: number, response: Promise<JsonResponse>): Promise<JsonObject> {
  const { status, body } = await withTimeout(milliseconds, response, 'The link service timed out')
  return status === 200 && isJsonObject(body) ? body : {}
}

/** Creates a short link that opens `desktopUrl` in the app, or in the browser if the app is not installed. */
export async function createBranchLink(title: string | null, desktopUrl: string): Promise<string> {
  logger.info(`Creating Branch link: ${title}, ${desktopUrl}`)
  const body = { branch_key: Environment.branchKey, data: { title, $desktop_url: desktopUrl } }
  const { url } = await read(3_000, postJson({ url: service(), headers: {}, body }))
  if (typeof url === 'string') return url
  throw new Error('Failed to create Branch link')
}

/** Resolves to the URL that a short link opens. */
export async function readBranchLink(url: string): Promise<string> {
  const query = new URLSearchParams({ url, branch_key: Environment.branchKey })
  const { data } = await read(10_000, getJson(`${service()}?${query}`))
  if (isJsonObject(data) && typeof data.$desktop_url === 'string') return data.$desktop_url
  throw new Error('The Branch link has no target URL')
}
