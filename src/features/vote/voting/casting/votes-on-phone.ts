import { logger } from '#/core/logger'
import { readableList } from '#/core/readable-list'
import type { Field } from '#/core/record'
import { globalStorage } from '#/platform/preferences'

/** Votes that the phone remembers until it is known what became of them, however often it is restarted. */
export function votesOnPhone<Vote>(key: string, kind: Field<Vote>) {
  const votes = readableList(kind)
  /** What could not be written down: at least this run knows it. */
  let unsaved: readonly Vote[] | undefined

  /** Read every time, because another tab may have written too. What cannot be read never stops a vote. */
  async function read(): Promise<readonly Vote[]> {
    if (unsaved) return unsaved
    try {
      return votes.fromJson(JSON.parse((await globalStorage.loadData(key)) ?? '[]'))
    } catch (error) {
      logger.error(`The ${key} could not be read`, error)
      return []
    }
  }

  async function keep(next: readonly Vote[]): Promise<void> {
    try {
      await globalStorage.saveData(key, JSON.stringify(votes.toJson(next)))
      unsaved = undefined
    } catch (error) {
      logger.error(`The ${key} could not be kept`, error)
      unsaved = next
    }
  }

  return { read, keep }
}
