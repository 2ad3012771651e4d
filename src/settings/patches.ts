import { queryOptions } from '@tanstack/react-query'

import { publicQuery } from '#/backend'
import { int, json, nullable, record, text } from '#/core/record'
import { packageInfo, platform } from '#/platform/runtime'
import { updater } from '#/platform/updates'

/** The latest patch, from the platform's column of the table `version`. */
const OfferedPatch = record('OfferedPatch', {
  number: int,
  /** The version in the app store for which the patch was built. */
  version: text,
  url: text,
  signature: text,
})

/** The running patch, which the settings page shows beside the version. */
export const patchInfoProvider = queryOptions({
  queryKey: ['patchInfoProvider'],
  queryFn: async () => ({ currentPatch: await (await updater()).current() }),
})

/** Whether the next start will run another patch, or none instead of the current one. */
export async function isPatchWaiting(): Promise<boolean> {
  const { current, next } = await updater()
  return (await next()) !== (await current())
}

/** Downloads the latest patch for the next start. Drops a downloaded one that the backend no longer offers. */
export async function downloadPatch(): Promise<void> {
  const [{ version }, row, phone] = await Promise.all([
    packageInfo(),
    publicQuery((db) => db.from('version').select('ios,android').limit(1).single()),
    updater(),
  ])
  const { patch } = json.fromJson(platform() === 'ios' ? row.ios : row.android)
  const offered = nullable(OfferedPatch).fromJson(patch)
  const next = await phone.next()
  if (offered === null && next !== null) await phone.dropPatch()
  if (offered?.version === version && offered.number !== next) await phone.prepare(offered)
}
