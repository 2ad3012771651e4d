import { Environment } from '#/platform/environment'

import { BackendError, decoded } from './backend-error'
import { wayOfPerson } from './calls'

/** Puts a file into a bucket in the name of whoever is signed in; answers the address under which everybody sees it. */
export async function storeFile(bucket: string, name: string, file: Blob): Promise<string> {
  const path = `${bucket}/${name.split('/').map(encodeURIComponent).join('/')}`
  const address = `${Environment.supabaseUrl}/storage/v1/object`
  const headers = { 'content-type': file.type, 'cache-control': 'max-age=3600', 'x-upsert': 'true' }
  const send = await wayOfPerson()
  const answer = await send(`${address}/${path}`, { method: 'POST', headers, body: file })
  const body = decoded(await answer.text())
  if (!answer.ok) throw new BackendError('FunctionException', { status: answer.status, body })
  return `${address}/public/${path}`
}
