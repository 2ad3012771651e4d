import { logger } from '#/core/logger'
import type { Field } from '#/core/record'
import { globalStorage } from '#/platform/preferences'

/** Votes that the phone remembers until it is known what became of them, however often it is restarted. */
export function votesOnPhone<Vote>(key: string, kind: Field<Vote>) {
  /** What could not be written down: at least this run knows it. */
  let unsaved: readonly Vote[] | undefined

  function readable(row: unknown): Vote[] {
    try {
      return [kind.fromJson(row)]
    } catch (error) {
      logger.error(`One of the ${key} could not be read`, error)
      return []
    }
  }

  /** Read every time, because another tab may have written too. What cannot be read never stops a vote. */
  async function read(): Promise<readonly Vote[]> {
    if (unsaved) return unsaved
    try {
      const rows: unknown = JSON.parse((await globalStorage.loadData(key)) ?? '[]')
      return Array.isArray(rows) ? rows.flatMap(readable) : []
    } catch (error) {
      logger.error(`The ${key} could not be read`, error)
      return []
    }
  }

  async function keep(votes: readonly Vote[]): Promise<void> {
    try {
      await globalStorage.saveData(key, JSON.stringify(votes.map(kind.toJson)))
      unsaved = undefined
    } catch (error) {
      logger.error(`The ${key} could not be kept`, error)
      unsaved = votes
    }
  }

  return { read, keep }
}
