/** New web code for the installed app, without an update from the app store. */
export interface Patch {
  readonly number: number
  readonly url: string
  /** Proves that the patch is ours. */
  readonly signature: string
}

/** Patches are identified by their number. Null means the code from the app store. */
export interface Updater {
  current(this: void): Promise<number | null>
  /** The patch that the next start of the app will run. */
  next(this: void): Promise<number | null>
  /** Downloads a patch for the next start. Ignores one that has failed to start before. */
  prepare(this: void, patch: Patch): Promise<void>
  /** The next start runs the code from the app store again. */
  dropPatch(this: void): Promise<void>
  /** Call it after a successful start. Otherwise the phone reverts the patch to the code from the app store. */
  confirmStart(this: void): Promise<void>
}
