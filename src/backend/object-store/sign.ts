/*
 * Computes the headers that let a single PUT through to S3. The request is written out as
 * canonical text and hashed, a key is derived from the secret for one day, region and service, and
 * that key signs the hash. The sender must use the same URL, size and type, or the signature no
 * longer matches.
 */
import { hexOf, sha256 } from '#/core/hex'

interface StoreKeys {
  readonly id: string
  readonly secret: string
  readonly region: string
}

interface StoredRequest {
  readonly url: URL
  readonly size: number
  readonly type: string
  readonly time: Date
}

const utf8 = (text: string) => new TextEncoder().encode(text)

async function hmac(secret: BufferSource, text: string): Promise<ArrayBuffer> {
  const key = await crypto.subtle.importKey('raw', secret, { name: 'HMAC', hash: 'SHA-256' }, false, ['sign'])
  return crypto.subtle.sign('HMAC', key, utf8(text))
}

/** Signs an upload with AWS Signature Version 4. The browser sets the signed headers `host` and `content-length` itself. */
export async function signUpload({ url, size, type, time }: StoredRequest, keys: StoreKeys) {
  // Strips dashes, colons and the fraction of a second, which leaves the form YYYYMMDDTHHMMSSZ.
  // Its first eight characters are the day.
  const stamp = time.toISOString().replace(/[-:]|\.\d+/g, '')
  const scope = [stamp.slice(0, 8), keys.region, 's3', 'aws4_request']
  // The headers that the caller has to set. `UNSIGNED-PAYLOAD` spares reading the whole file for a
  // hash.
  const own = { 'content-type': type, 'x-amz-content-sha256': 'UNSIGNED-PAYLOAD', 'x-amz-date': stamp }
  // The signature needs the headers in alphabetical order.
  const headers = Object.entries({
    'content-length': String(size),
    'content-type': type,
    host: url.host,
    'x-amz-content-sha256': own['x-amz-content-sha256'],
    'x-amz-date': stamp,
  })
  const names = headers.map(([name]) => name).join(';')
  const lines = headers.map((header) => header.join(':'))
  // The first empty string is the query, so the URL must have none. The second gives the blank
  // line that ends the headers.
  const request = ['PUT', url.pathname, '', ...lines, '', names, 'UNSIGNED-PAYLOAD'].join('\n')
  const digest = await sha256(request)
  let key: BufferSource = utf8(`AWS4${keys.secret}`)
  // Each result is the key for the next part, so the order of `scope` matters: day, region,
  // service, closing word.
  for (const part of scope) key = await hmac(key, part)
  const signature = hexOf(await hmac(key, ['AWS4-HMAC-SHA256', stamp, scope.join('/'), digest].join('\n')))
  const credential = `${keys.id}/${scope.join('/')}`
  return {
    ...own,
    authorization: `AWS4-HMAC-SHA256 Credential=${credential},SignedHeaders=${names},Signature=${signature}`,
  }
}
