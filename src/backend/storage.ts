import { Environment } from '#/platform/environment'

import { BackendError, parseJsonOrText } from './backend-error'
import { createUserFetch } from './postgrest'

const path = (bucket: string, name: string) => `${bucket}/${name.split('/').map(encodeURIComponent).join('/')}`

const storage = () => `${Environment.supabaseUrl}/storage/v1/object`

/** The address under which everybody sees a file of a public bucket. */
export const publicUrl = (bucket: string, name: string): string => `${storage()}/public/${path(bucket, name)}`

/**
 * Puts a file into a bucket in the name of whoever is signed in; answers its public address. To replace one takes more
 * rights than to add one.
 */
export async function uploadToBucket(
  bucket: string,
  name: string,
  file: Blob,
  { replaces = false } = {},
): Promise<string> {
  const headers = { 'content-type': file.type, 'cache-control': 'max-age=3600', 'x-upsert': String(replaces) }
  const send = await createUserFetch()
  const answer = await send(`${storage()}/${path(bucket, name)}`, { method: 'POST', headers, body: file })
  const body = parseJsonOrText(await answer.text())
  if (!answer.ok) throw new BackendError('FunctionException', { status: answer.status, body })
  return publicUrl(bucket, name)
}
