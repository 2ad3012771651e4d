import { isJsonObject } from '#/core/json'
import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

const service = () => `${Environment.text('links.api_host')}/v1/url`

/** Asks the link service for a short address that opens `desktopUrl` in the application or, without it, on the web. */
export async function createBranchLink(title: string | null, desktopUrl: string): Promise<string> {
  logger.info(`Creating Branch link: ${title}, ${desktopUrl}`)
  const response = await fetch(service(), {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ branch_key: Environment.branchKey, data: { title, $desktop_url: desktopUrl } }),
    signal: AbortSignal.timeout(3000),
  })
  const answer: unknown = response.status === 200 ? await response.json() : undefined
  if (isJsonObject(answer) && typeof answer.url === 'string') return answer.url
  throw new Error('Failed to create Branch link')
}

/** Asks the link service where one of its short addresses leads. */
export async function readBranchLink(url: string): Promise<string> {
  const query = new URLSearchParams({ url, branch_key: Environment.branchKey })
  const response = await fetch(`${service()}?${query}`, { signal: AbortSignal.timeout(10_000) })
  const answer: unknown = response.status === 200 ? await response.json() : undefined
  const data = isJsonObject(answer) ? answer.data : undefined
  if (isJsonObject(data) && typeof data.$desktop_url === 'string') return data.$desktop_url
  throw new Error('The Branch link leads nowhere')
}
