import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { globalStorage } from '#/platform/preferences'

import type { OutboxEntry } from './storage'

/** Where older versions kept the ids of what they had reported. */
const keys: Partial<Record<OutboxEntry['kind'], string>> = {
  purchase: 'analytics_logged_purchase_tx_ids',
  earnVirtualCurrency: 'analytics_earn_logged_reward_keys',
}

/** A list of ids or of groups of ids that name one event; the oldest phones have the ids with commas between them. */
function groupsIn(stored: string): readonly string[][] {
  let groups: unknown
  try {
    groups = JSON.parse(stored)
  } catch {
    groups = stored.split(',')
  }
  const texts = (group: unknown) => [group].flat().filter((id): id is string => typeof id === 'string' && id !== '')
  return Array.isArray(groups) ? groups.map(texts) : []
}

/** All ids of an event that an older version has reported; none when it has not. */
export async function legacyReportIds({ kind, aliases }: OutboxEntry): Promise<readonly string[]> {
  const key = keys[kind]
  if (!key) return []
  try {
    const stored = await withTimeout(2_000, globalStorage.loadData(key, ''), `${key} was not read in time`)
    return groupsIn(stored ?? '')
      .filter((group) => group.some((id) => aliases.includes(id)))
      .flat()
  } catch (error) {
    logger.error(`${key} could not be read`, error)
    return []
  }
}
