import { isNative } from '#/platform/runtime'

import { store as browserStore } from './browser'

const store = async () => (isNative() ? (await import('./phone')).store : browserStore)

/** Persisted texts by key. They are not encrypted, so no secrets belong here. */
export const globalStorage = {
  /** Rejects if storing fails. The previous value then stays. */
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
  async removeAll(this: void, prefix: string): Promise<void> {
    const { keys, remove } = await store()
    await Promise.all((await keys()).filter((key) => key.startsWith(prefix)).map(remove))
  },
}
