/*
 * Uploads files straight to an S3 bucket, or to a configured endpoint that stands in for it.
 * `uploadFile` picks a key, has the request for its URL signed and hands both to `send`, which
 * tries an upload with progress first and on phones perhaps a native request after it. Both
 * attempts use the same URL and headers, because the signature holds for just those.
 */
import { toDate } from '#/core/date-time'
import { TimeoutError } from '#/core/timeout'
import { Environment } from '#/platform/environment'
import { nativeFetch } from '#/platform/http'
import { isNative } from '#/platform/runtime'

import { BackendError } from '../backend-error'
import { serverNow } from '../server-clock'
import { uploadWithProgress, type UploadInit } from '../upload-with-progress'
import { signUpload } from './sign'

type SignedHeaders = Readonly<Record<string, string>>

interface UploadOptions extends Pick<UploadInit, 'onProgress'> {
  readonly signal?: AbortSignal
}

/** The signature covers this exact encoding. */
const pathOf = (key: string) => key.split('/').filter(Boolean).map(encodeURIComponent).join('/')

function urlOf(key: string): URL {
  const {
    endpoint,
    s3_bucket: bucket,
    region,
  } = Environment.getConfigValue(['storage', 'aws']) as Record<string, string>
  // A configured `endpoint` replaces the whole host, and the bucket is then not added to the path.
  return new URL(`${endpoint ?? `https://${bucket}.s3.${region}.amazonaws.com`}/${pathOf(key)}`)
}

/** In bytes. A native request takes the file as Base64, of which the phone's memory holds several copies. */
const MAX_NATIVE_SIZE = 20_000_000

const networkError = (cause?: unknown) => new BackendError('NetworkError', { status: 0, body: 'Network error', cause })

/** Falls back to a native request on phones, for buckets without CORS headers. */
async function send(url: URL, file: Blob, headers: SignedHeaders, options: UploadOptions): Promise<Response> {
  const { signal = null } = options
  const init = { method: 'PUT', headers, body: file, signal }
  // Once progress has been reported, the connection was evidently allowed, so missing CORS headers
  // cannot be the cause.
  let hasBegun = false
  const onProgress = (sent: number) => {
    hasBegun = true
    options.onProgress?.(sent)
  }
  try {
    return await uploadWithProgress(url.href, { ...init, onProgress })
  } catch (error) {
    // A cancelled upload keeps its own error, so that the caller can tell it from a lost
    // connection.
    if (signal?.aborted) throw error
    const mayLackCors = !hasBegun && !(error instanceof TimeoutError)
    // A file of exactly 20,000,000 bytes may still go the native way; one byte more ends in a
    // `NetworkError`.
    if (!mayLackCors || !isNative() || file.size > MAX_NATIVE_SIZE) throw networkError(error)
  }
  try {
    return await nativeFetch(url.href, init)
  } catch (error) {
    throw signal?.aborted ? error : networkError(error)
  }
}

/** Uploads a file under a random name. Resolves to its key. */
export async function uploadFile(prefix: string, file: File, options: UploadOptions = {}): Promise<string> {
  const id = Environment.text('storage.aws.access_key_id')
  const secret = Environment.text('storage.aws.secret_access_key')
  const region = Environment.text('storage.aws.region')
  if (!id.trim() || !secret.trim()) throw new Error('Community integration is disabled')
  // `photo.tar.gz` keeps `.gz`. A name without a dot, or with its only dot in front such as
  // `.env`, yields no extension.
  const dot = file.name.lastIndexOf('.')
  const extension = dot > 0 ? file.name.slice(dot) : ''
  const key = `${prefix}/${crypto.randomUUID().replaceAll('-', '')}${extension}`
  const url = urlOf(key)
  // The signature covers the type, so a file without one needs a fixed value that is both signed
  // and sent.
  const type = file.type || 'application/octet-stream'
  // S3 refuses signatures whose time is far from its own, and the clock of the device may be
  // wrong; hence the server's time.
  const headers = await signUpload({ url, size: file.size, type, time: toDate(serverNow()) }, { id, secret, region })
  const response = await send(url, file, headers, options)
  // Both ways of sending resolve for a refusal too, so the status has to be checked here.
  if (response.status !== 200) throw new Error(`Failed to upload file: ${response.status}, ${await response.text()}`)
  return key
}
