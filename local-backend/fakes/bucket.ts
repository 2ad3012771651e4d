import { Hono } from 'hono'

import configuration from '../../config/local.json'
import { baseUrl } from '../server/address'
import type { FakeServiceWorld } from '../server/fake-service'
import { signatureOf } from './bucket/signature'

const { access_key_id: keyId, secret_access_key: secret } = configuration.storage.aws
const quarter = 15 * 60_000

/** "20261223T051500Z" as a time. */
const timeOf = (stamp: string) => Date.parse(stamp.replace(/^(....)(..)(..T..)(..)(..Z)$/, '$1-$2-$3:$4:$5'))

const refuse = (code: string) =>
  new Response(`<?xml version="1.0" encoding="UTF-8"?>\n<Error><Code>${code}</Code></Error>`, {
    status: 403,
    headers: { 'content-type': 'application/xml' },
  })

function refusalOf(request: Request): Response | undefined {
  const { headers, method, url } = request
  const form = /^AWS4-HMAC-SHA256 Credential=([^/]+)\/([^,]+)\/aws4_request, ?SignedHeaders=([^,]+), ?Signature=(\w+)$/
  const [, key, day, signedHeaders, signature] = form.exec(headers.get('authorization') ?? '') ?? []
  if (!signature) return refuse('AccessDenied')
  if (key !== keyId) return refuse('InvalidAccessKeyId')
  const path = new URL(baseUrl(request)).pathname.replace(/\/$/, '') + new URL(url).pathname
  const signed = { method, path, headers, signedHeaders: signedHeaders!, scope: `${day}/aws4_request` }
  if (signature !== signatureOf(signed, secret)) return refuse('SignatureDoesNotMatch')
  // A phone whose clock is wrong signs in vain.
  const age = Date.now() - timeOf(headers.get('x-amz-date') ?? '')
  return Math.abs(age) < quarter ? undefined : refuse('RequestTimeTooSkewed')
}

/** The object store for what people put into their posts. The picture service hands it out again. */
export function routes({ database }: FakeServiceWorld): Hono {
  const service = new Hono()
  service.put('/:key{.+}', async (context) => {
    const refusal = refusalOf(context.req.raw)
    if (refusal) return refusal
    const content = Buffer.from(await context.req.arrayBuffer())
    await database.rows(
      `insert into fakes.objects (key, content_type, content) values ($1, $2, $3)
      on conflict (key) do update set content_type = excluded.content_type, content = excluded.content`,
      [context.req.param('key'), context.req.header('content-type'), content],
    )
    return context.body(null)
  })
  return service
}
