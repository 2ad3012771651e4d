import { queryOptions } from '@tanstack/react-query'

import { publicQuery } from '#/backend'
import { int, json, nullable, record, text } from '#/core/record'
import { packageInfo, platform } from '#/platform/runtime'
import { updater } from '#/platform/updates'

/** What the backend says of the newest patch, in the platform's column of `version`. */
const OfferedPatch = record('OfferedPatch', {
  number: int,
  /** For which version from the store it is made. */
  version: text,
  url: text,
  signature: text,
})

/** The patch that runs, for whoever wants to know exactly what is installed. */
export const patchInfoProvider = queryOptions({
  queryKey: ['patchInfoProvider'],
  queryFn: async () => ({ currentPatch: await (await updater()).current() }),
})

/** Whether the next start will run something else than this one. */
export async function isPatchWaiting(): Promise<boolean> {
  const { current, next } = await updater()
  return (await next()) !== (await current())
}

/** Fetches the newest patch, which the next start then takes. One that is offered no more goes. */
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
