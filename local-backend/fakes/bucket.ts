import { Hono } from 'hono'

import configuration from '../../config/local.json'
import { baseUrl } from '../server/base-url'
import type { FakeServiceWorld } from '../server/fake-service'
import { signatureOf } from './bucket/signature'

const { access_key_id: keyId, secret_access_key: secret } = configuration.storage.aws
const MAX_SKEW = 15 * 60_000

/** Parses the format "20261223T051500Z". */
const timeOf = (stamp: string) => Date.parse(stamp.replace(/^(....)(..)(..T..)(..)(..Z)$/, '$1-$2-$3:$4:$5'))

const errorResponse = (code: string) =>
  new Response(`<?xml version="1.0" encoding="UTF-8"?>\n<Error><Code>${code}</Code></Error>`, {
    status: 403,
    headers: { 'content-type': 'application/xml' },
  })

/** Returns the error response for a request whose signature is invalid or expired. */
function checkSignature(request: Request): Response | undefined {
  const { headers, method, url } = request
  const form = /^AWS4-HMAC-SHA256 Credential=([^/]+)\/([^,]+)\/aws4_request, ?SignedHeaders=([^,]+), ?Signature=(\w+)$/
  const [, key, day, signedHeaders, signature] = form.exec(headers.get('authorization') ?? '') ?? []
  if (!signature) return errorResponse('AccessDenied')
  if (key !== keyId) return errorResponse('InvalidAccessKeyId')
  const path = new URL(baseUrl(request)).pathname.replace(/\/$/, '') + new URL(url).pathname
  const signed = { method, path, headers, signedHeaders: signedHeaders!, scope: `${day}/aws4_request` }
  if (signature !== signatureOf(signed, secret)) return errorResponse('SignatureDoesNotMatch')
  // Signatures expire, so a device with a wrong clock is rejected.
  const age = Date.now() - timeOf(headers.get('x-amz-date') ?? '')
  return Math.abs(age) < MAX_SKEW ? undefined : errorResponse('RequestTimeTooSkewed')
}

/** Object store for the images and files of posts. The fake CDN serves them. */
export function routes({ database }: FakeServiceWorld): Hono {
  const service = new Hono()
  service.put('/:key{.+}', async (context) => {
    const error = checkSignature(context.req.raw)
    if (error) return error
    const key = context.req.param('key')
    const content = Buffer.from(await context.req.arrayBuffer())
    // Every installed app has the access key, so it may only add objects for posts.
    const stored = await database.rows(
      `insert into fakes.objects (key, content_type, content) select $1, $2, $3 where starts_with($1, 'post/')
      on conflict do nothing returning key`,
      [key, context.req.header('content-type'), content],
    )
    return stored.length > 0 ? context.body(null) : errorResponse('AccessDenied')
  })
  return service
}
