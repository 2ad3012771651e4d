import { toDate } from '#/core/date-time'
import { Environment } from '#/platform/environment'
import { nativeFetch } from '#/platform/http'
import { isNative } from '#/platform/runtime'

import { BackendError } from '../backend-error'
import { serverNow } from '../server-clock'
import { signUpload } from './sign'

type SignedHeaders = Readonly<Record<string, string>>

interface UploadOptions {
  /** Hears how much has been sent, from 0 to 1. */
  readonly onProgress?: (sent: number) => void
  readonly signal?: AbortSignal
}

/** As `encodeURIComponent`; the signature and the request must agree on it. */
const pathOf = (key: string) => key.split('/').filter(Boolean).map(encodeURIComponent).join('/')

/** Without an endpoint of its own a bucket is found by its name. */
function addressOf(key: string): URL {
  const {
    endpoint,
    s3_bucket: bucket,
    region,
  } = Environment.getConfigValue(['storage', 'aws']) as Record<string, string>
  return new URL(`${endpoint ?? `https://${bucket}.s3.${region}.amazonaws.com`}/${pathOf(key)}`)
}

/** How long nothing of a file may get through. */
const timeout = 60_000

/** Beside the web view a file goes as a text, of which the phone's memory holds several copies. */
const largestBeside = 20_000_000

const networkError = (cause?: unknown) => new BackendError('NetworkError', { status: 0, body: 'Network error', cause })

type StoredAnswer = Pick<XMLHttpRequest, 'status' | 'responseText'>

async function sendBeside(url: URL, body: Blob, headers: SignedHeaders, signal?: AbortSignal): Promise<StoredAnswer> {
  const answer = await nativeFetch(url.href, { method: 'PUT', headers, body, signal: signal ?? null }).catch(
    (cause) => {
      throw signal?.aborted ? cause : networkError(cause)
    },
  )
  return { status: answer.status, responseText: await answer.text() }
}

/** Sends it by the one way that tells of its progress, or on a phone beside the page where that is not let in. */
const send = (url: URL, file: Blob, headers: SignedHeaders, { onProgress, signal }: UploadOptions) =>
  new Promise<StoredAnswer>((resolve, reject) => {
    const request = new XMLHttpRequest()
    request.open('PUT', url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    const startedAt = performance.now()
    // Counted by the browser from the start of the request.
    const waitOn = () => (request.timeout = performance.now() - startedAt + timeout)
    waitOn()
    let hasBegun = false
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      hasBegun = true
      waitOn()
      onProgress?.(loaded / total)
    })
    request.addEventListener('load', () => resolve(request))
    request.addEventListener('error', () => {
      // A bucket that lets no page in says so before it is sent anything.
      const mayGoBeside = isNative() && !hasBegun && file.size <= largestBeside
      if (mayGoBeside) resolve(sendBeside(url, file, headers, signal))
      else reject(networkError())
    })
    request.addEventListener('timeout', () => reject(networkError()))
    request.addEventListener('abort', () => reject(new DOMException('The upload was given up', 'AbortError')))
    signal?.addEventListener('abort', () => request.abort(), { once: true })
    if (signal?.aborted) request.abort()
    else request.send(file)
  })

/** Puts a file into the object store under a name of its own; answers the key under which everybody finds it. */
export async function uploadFile(prefix: string, file: File, options: UploadOptions = {}): Promise<string> {
  const id = Environment.text('storage.aws.access_key_id')
  const secret = Environment.text('storage.aws.secret_access_key')
  const region = Environment.text('storage.aws.region')
  if (!id.trim() || !secret.trim()) throw new Error('Community integration is disabled')
  const dot = file.name.lastIndexOf('.')
  const extension = dot > 0 ? file.name.slice(dot) : ''
  const key = `${prefix}/${crypto.randomUUID().replaceAll('-', '')}${extension}`
  const url = addressOf(key)
  const type = file.type || 'application/octet-stream'
  const headers = await signUpload({ url, size: file.size, type, time: toDate(serverNow()) }, { id, secret, region })
  const { status, responseText } = await send(url, file, headers, options)
  if (status !== 200) throw new Error(`Failed to upload file: ${status}, ${responseText}`)
  return key
}
