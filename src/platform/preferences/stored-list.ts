import { logger } from '#/core/logger'
import { list, mismatch, type Field } from '#/core/record'
import { withLock } from '#/core/with-lock'

import { globalStorage } from '.'

/** The entries that can be read, of a list that the phone has kept: an odd one is nothing to stop for. */
export const storedEntries = <Entry>(entry: Field<Entry>): Field<readonly Entry[]> => ({
  ...list(entry),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return json.flatMap((value: unknown) => {
      try {
        return [entry.fromJson(value)]
      } catch (error) {
        logger.error('An entry cannot be read and is left out', error)
        return []
      }
    })
  },
})

/**
 * A list that survives a restart. Never rejects: what cannot be stored is cached until the application ends.
 *
 * Phones hold entries of older versions, and an invalid entry is lost. So a new field of `entry` is `nullable` or has a
 * default (`withDefault`), and no field is renamed. `src/app/stored-entries.test.ts` parses an old entry of each list.
 */
export function storedList<Entry>(key: string, entry: Field<Entry>) {
  const entries = storedEntries(entry)
  let unsaved: readonly Entry[] | undefined

  /** Read every time, because another tab may have written too. */
  async function read(): Promise<readonly Entry[]> {
    if (unsaved) return unsaved
    try {
      return entries.fromJson(JSON.parse((await globalStorage.loadData(key)) || '[]'))
    } catch (error) {
      logger.error(`The ${key} could not be read`, error)
      return []
    }
  }

  /** One change at a time, in all tabs; answers the list as it is then. */
  const change = (edit: (before: readonly Entry[]) => readonly Entry[]): Promise<readonly Entry[]> =>
    withLock(key, async () => {
      const before = await read()
      const after = edit(before)
      if (after === before) return before
      try {
        await globalStorage.saveData(key, JSON.stringify(entries.toJson(after)))
        unsaved = undefined
      } catch (error) {
        logger.error(`The ${key} could not be kept`, error)
        unsaved = after
      }
      return after
    })

  return { read, change }
}
