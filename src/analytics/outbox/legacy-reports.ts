import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { globalStorage } from '#/platform/preferences'

import type { OutboxEntry } from './storage'

/** The preference keys under which older versions stored the ids of reported events. */
const keys: Partial<Record<OutboxEntry['kind'], string>> = {
  purchase: 'analytics_logged_purchase_tx_ids',
  earnVirtualCurrency: 'analytics_earn_logged_reward_keys',
}

/** Parses a JSON list of ids, or of lists with all ids of one event. The oldest versions stored ids separated by commas. */
function parseGroups(stored: string): readonly string[][] {
  let groups: unknown
  try {
    groups = JSON.parse(stored)
  } catch {
    groups = stored.split(',')
  }
  const texts = (group: unknown) => [group].flat().filter((id): id is string => typeof id === 'string' && id !== '')
  return Array.isArray(groups) ? groups.map(texts) : []
}

/** Resolves to all ids of the event if an older version has reported it, and to an empty list if not. Never rejects. */
export async function legacyReportIds({ kind, aliases }: OutboxEntry): Promise<readonly string[]> {
  const key = keys[kind]
  if (!key) return []
  try {
    const stored = await withTimeout(2_000, globalStorage.loadData(key, ''), `Reading ${key} timed out`)
    return parseGroups(stored ?? '')
      .filter((group) => group.some((id) => aliases.includes(id)))
      .flat()
  } catch (error) {
    logger.error(`Reading ${key} failed`, error)
    return []
  }
}
