import { logger } from '#/core/logger'
import { list, mismatch, type Field } from '#/core/record'
import { withLock } from '#/core/with-lock'

import { globalStorage } from '.'

/** Parses a stored list. Invalid entries are logged and skipped. */
export const storedEntries = <Entry>(entry: Field<Entry>): Field<readonly Entry[]> => ({
  ...list(entry),
  fromJson(json) {
    if (!Array.isArray(json)) throw mismatch('a list', json)
    return json.flatMap((value: unknown) => {
      try {
        return [entry.fromJson(value)]
      } catch (error) {
        logger.error('Skipping an invalid entry of a stored list', error)
        return []
      }
    })
  },
})

/**
 * A list that survives a restart. Never rejects: what cannot be stored is cached until the application ends. Until the
 * first write the list is what `first` resolves to, for example the entries of an older list.
 *
 * Phones hold entries of older versions, and an invalid entry is lost. So a new field of `entry` is `nullable` or has a
 * default (`withDefault`), and no field is renamed. `src/app/stored-entries.test.ts` parses an old entry of each list.
 */
export function storedList<Entry>(
  key: string,
  entry: Field<Entry>,
  first: () => Promise<readonly Entry[]> = async () => [],
) {
  const entries = storedEntries(entry)
  let unsaved: readonly Entry[] | undefined

  /** Not cached, because another tab may have changed the list. */
  async function read(): Promise<readonly Entry[]> {
    if (unsaved) return unsaved
    try {
      const stored = await globalStorage.loadData(key)
      return stored ? entries.fromJson(JSON.parse(stored)) : await first()
    } catch (error) {
      logger.error(`Reading ${key} failed`, error)
      return []
    }
  }

  /** Changes the list under a lock that all tabs share. Resolves to the new list. */
  const change = (edit: (before: readonly Entry[]) => readonly Entry[]): Promise<readonly Entry[]> =>
    withLock(key, async () => {
      const before = await read()
      const after = edit(before)
      if (after === before) return before
      try {
        await globalStorage.saveData(key, JSON.stringify(entries.toJson(after)))
        unsaved = undefined
      } catch (error) {
        logger.error(`Storing ${key} failed`, error)
        unsaved = after
      }
      return after
    })

  return { read, change }
}
