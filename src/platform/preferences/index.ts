import { isNative } from '#/platform/runtime'

import { store as browserStore } from './browser'

const store = async () => (isNative() ? (await import('./phone')).store : browserStore)

/** Texts that outlast a restart. Nothing secret belongs here. */
export const globalStorage = {
  /** Fails when the phone could not keep the value; what was stored before then stays. */
  async saveData(this: void, key: string, value: string): Promise<void> {
    try {
      await (await store()).set(key, value)
    } catch (error) {
      throw new Error(`The preference store failed to persist ${key}`, { cause: error })
    }
  },
  async loadData(this: void, key: string, defaultValue: string | null = null): Promise<string | null> {
    return (await (await store()).get(key)) ?? defaultValue
  },
  async removeData(this: void, key: string): Promise<void> {
    await (await store()).remove(key)
  },
  /** Removes everything whose key begins so. */
  async removeAll(this: void, beginning: string): Promise<void> {
    const { keys, remove } = await store()
    await Promise.all((await keys()).filter((key) => key.startsWith(beginning)).map(remove))
  },
}
