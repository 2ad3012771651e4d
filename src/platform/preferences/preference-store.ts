/** The key-value store of the platform. */
export interface PreferenceStore {
  get(this: void, key: string): Promise<string | null>
  set(this: void, key: string, value: string): Promise<void>
  remove(this: void, key: string): Promise<void>
  keys(this: void): Promise<readonly string[]>
}
