/*
 * Uploads files to the backend's storage and builds their public URLs. An upload goes through the
 * user's `fetch`, and its response is read in full before the status is checked, so that an error
 * carries the server's explanation.
 */
import { Environment } from '#/platform/environment'

import { BackendError, parseJsonOrText } from './backend-error'
import { createUserFetch } from './postgrest'
import { uploadWithProgress, type UploadInit } from './upload-with-progress'

/**
 * Encodes each segment by itself, because the slashes must remain separators: `a b/c#.png` becomes
 * `a%20b/c%23.png`.
 */
const path = (bucket: string, name: string) => `${bucket}/${name.split('/').map(encodeURIComponent).join('/')}`

const storage = () => `${Environment.supabaseUrl}/storage/v1/object`

export const publicUrl = (bucket: string, name: string): string => `${storage()}/public/${path(bucket, name)}`

interface UploadOptions extends Pick<UploadInit, 'onProgress'> {
  readonly replaces?: boolean
}

/**
 * Uploads a file as the signed-in user. Resolves to its public URL. Replacing a file needs more permissions than adding
 * one.
 */
export async function uploadToBucket(
  bucket: string,
  name: string,
  file: Blob,
  { replaces = false, onProgress }: UploadOptions = {},
): Promise<string> {
  const headers = { 'content-type': file.type, 'cache-control': 'max-age=3600', 'x-upsert': String(replaces) }
  const userFetch = await createUserFetch()
  // `send` takes the place of `fetch` for this request, and is only set if the caller wants
  // progress.
  const init = { method: 'POST', headers, body: file, ...(onProgress && { onProgress, send: uploadWithProgress }) }
  const response = await userFetch(`${storage()}/${path(bucket, name)}`, init)
  const body = parseJsonOrText(await response.text())
  if (!response.ok) throw new BackendError('FunctionException', { status: response.status, body })
  return publicUrl(bucket, name)
}
