/** New code for the application that is installed, without its store. */
export interface Patch {
  readonly number: number
  readonly url: string
  /** Proves that it is ours. */
  readonly signature: string
}

/** What the phone runs; `null` is the code that came from the store. */
export interface Updater {
  current(this: void): Promise<number | null>
  /** What the next start will run. */
  next(this: void): Promise<number | null>
  /** Fetches a patch for the next start. One that did not start before is left alone. */
  prepare(this: void, patch: Patch): Promise<void>
  /** The next start runs the code from the store. */
  dropPatch(this: void): Promise<void>
  /** A start that does not say this in time is the last one of its patch: the phone goes back to the code from the store. */
  confirmStart(this: void): Promise<void>
}
