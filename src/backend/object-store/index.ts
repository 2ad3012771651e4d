import { toDate } from '#/core/date-time'
import { Environment } from '#/platform/environment'
import { nativeFetch } from '#/platform/http'
import { isNative } from '#/platform/runtime'

import { BackendError } from '../backend-error'
import { serverNow } from '../server-clock'
import { signUpload } from './sign'

type SignedHeaders = Readonly<Record<string, string>>

interface UploadOptions {
  /** Receives the uploaded share, from 0 to 1. */
  readonly onProgress?: (sent: number) => void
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
  return new URL(`${endpoint ?? `https://${bucket}.s3.${region}.amazonaws.com`}/${pathOf(key)}`)
}

/** In milliseconds without progress. */
const TIMEOUT = 60_000

/** In bytes. A native request takes the file as Base64, of which the phone's memory holds several copies. */
const MAX_NATIVE_SIZE = 20_000_000

const networkError = (cause?: unknown) => new BackendError('NetworkError', { status: 0, body: 'Network error', cause })

type UploadResponse = Pick<XMLHttpRequest, 'status' | 'responseText'>

async function sendNatively(
  url: URL,
  body: Blob,
  headers: SignedHeaders,
  signal?: AbortSignal,
): Promise<UploadResponse> {
  const response = await nativeFetch(url.href, { method: 'PUT', headers, body, signal: signal ?? null }).catch(
    (cause) => {
      throw signal?.aborted ? cause : networkError(cause)
    },
  )
  return { status: response.status, responseText: await response.text() }
}

/** Sends by `XMLHttpRequest`, because `fetch` reports no progress. Falls back to a native request on phones. */
const send = (url: URL, file: Blob, headers: SignedHeaders, { onProgress, signal }: UploadOptions) =>
  new Promise<UploadResponse>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('PUT', url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    const startedAt = performance.now()
    // The browser counts the timeout from the start of the request, so each progress event extends it.
    const extendTimeout = () => (request.timeout = performance.now() - startedAt + TIMEOUT)
    extendTimeout()
    let hasBegun = false
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      hasBegun = true
      extendTimeout()
      onProgress?.(loaded / total)
    })
    request.addEventListener('load', () => resolve(request))
    request.addEventListener('error', () => {
      // An error before any progress: the bucket may lack CORS headers.
      const canSendNatively = isNative() && !hasBegun && file.size <= MAX_NATIVE_SIZE
      if (canSendNatively) resolve(sendNatively(url, file, headers, signal))
      else reject(networkError())
    })
    request.addEventListener('timeout', () => reject(networkError()))
    request.addEventListener('abort', () => reject(new DOMException('The upload was cancelled', 'AbortError')))
    signal?.addEventListener('abort', () => request.abort(), { once: true })
    if (signal?.aborted) request.abort()
    else request.send(file)
  })

/** Uploads a file under a random name. Resolves to its key. */
export async function uploadFile(prefix: string, file: File, options: UploadOptions = {}): Promise<string> {
  const id = Environment.text('storage.aws.access_key_id')
  const secret = Environment.text('storage.aws.secret_access_key')
  const region = Environment.text('storage.aws.region')
  if (!id.trim() || !secret.trim()) throw new Error('Community integration is disabled')
  const dot = file.name.lastIndexOf('.')
  const extension = dot > 0 ? file.name.slice(dot) : ''
  const key = `${prefix}/${crypto.randomUUID().replaceAll('-', '')}${extension}`
  const url = urlOf(key)
  const type = file.type || 'application/octet-stream'
  const headers = await signUpload({ url, size: file.size, type, time: toDate(serverNow()) }, { id, secret, region })
  const { status, responseText } = await send(url, file, headers, options)
  if (status !== 200) throw new Error(`Failed to upload file: ${status}, ${responseText}`)
  return key
}
