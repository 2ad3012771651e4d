/** Key-value storage for secrets, which other apps cannot read. Every call may reject. */
export interface SecureStore {
  get(this: void, key: string): Promise<string | null>
  set(this: void, key: string, value: string): Promise<void>
  delete(this: void, key: string): Promise<void>
}
