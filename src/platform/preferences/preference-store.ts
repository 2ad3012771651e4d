/** What the phone keeps for the application under names, as text. */
export interface PreferenceStore {
  get(this: void, key: string): Promise<string | null>
  set(this: void, key: string, value: string): Promise<void>
  remove(this: void, key: string): Promise<void>
  keys(this: void): Promise<readonly string[]>
}
