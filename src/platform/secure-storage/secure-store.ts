/** Texts that only this application can read, as far as the device can see to it. Every call can fail. */
export interface SecureStore {
  get(this: void, key: string): Promise<string | null>
  set(this: void, key: string, value: string): Promise<void>
  delete(this: void, key: string): Promise<void>
}
