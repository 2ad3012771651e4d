import { logger } from '#/core/logger'
import { Environment } from '#/platform/environment'

/** Asks the link service for a short address that opens `desktopUrl` in the application or, without it, on the web. */
export async function createBranchLink(title: string | null, desktopUrl: string): Promise<string> {
  logger.info(`Creating Branch link: ${title}, ${desktopUrl}`)
  const response = await fetch(`${Environment.text('links.api_host')}/v1/url`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ branch_key: Environment.branchKey, data: { title, $desktop_url: desktopUrl } }),
    signal: AbortSignal.timeout(3000),
  })
  const answer: unknown = response.status === 200 ? await response.json() : undefined
  if (answer && typeof answer === 'object' && 'url' in answer && typeof answer.url === 'string') return answer.url
  throw new Error('Failed to create Branch link')
}
