import { createHash, createHmac } from 'node:crypto'

/** The parts of a request that "AWS4-HMAC-SHA256" signs. */
interface Signed {
  readonly method: string
  /** Percent-encoded, as it was sent. */
  readonly path: string
  readonly headers: Headers
  /** The names of the signed headers, joined by ";". */
  readonly signedHeaders: string
  /** Day, region and service, joined by "/". */
  readonly scope: string
}

/** Returns the signature of a request that is signed with this secret. */
export function signatureOf({ method, path, headers, signedHeaders, scope }: Signed, secret: string): string {
  const lines = signedHeaders.split(';').map((name) => `${name}:${headers.get(name)?.trim() ?? ''}\n`)
  const request = [method, path, '', lines.join(''), signedHeaders, headers.get('x-amz-content-sha256')].join('\n')
  const digest = createHash('sha256').update(request).digest('hex')
  const key = scope
    .split('/')
    .reduce<string | Buffer>((before, part) => createHmac('sha256', before).update(part).digest(), `AWS4${secret}`)
  const text = ['AWS4-HMAC-SHA256', headers.get('x-amz-date'), scope, digest].join('\n')
  return createHmac('sha256', key).update(text).digest('hex')
}
