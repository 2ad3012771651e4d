import { toDate } from '#/core/date-time'
import { Environment } from '#/platform/environment'

import { BackendError } from '../backend-error'
import { serverNow } from '../server-clock'
import { signUpload } from './sign'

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
const patience = 60_000

/** Sends it by the one way that tells of its progress. */
const send = (url: URL, file: Blob, headers: Readonly<Record<string, string>>, options: UploadOptions) =>
  new Promise<void>((resolve, reject) => {
    const { onProgress, signal } = options
    const request = new XMLHttpRequest()
    request.open('PUT', url)
    for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value)
    const startedAt = performance.now()
    // Counted by the browser from the start of the request.
    const waitOn = () => (request.timeout = performance.now() - startedAt + patience)
    waitOn()
    request.upload.addEventListener('progress', ({ loaded, total }) => {
      waitOn()
      onProgress?.(loaded / total)
    })
    request.addEventListener('load', () => {
      if (request.status === 200) resolve()
      else reject(new Error(`Failed to upload file: ${request.status}, ${request.responseText}`))
    })
    const fail = () => reject(new BackendError('NetworkError', { status: 0, body: 'Network error' }))
    request.addEventListener('error', fail)
    request.addEventListener('timeout', fail)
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
  await send(url, file, headers, options)
  return key
}
