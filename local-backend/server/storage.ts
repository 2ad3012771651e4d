import { Hono } from 'hono'
import pg from 'pg'

import { objectOf } from './body'
import { asCaller, callerOf } from './caller'
import type { Database } from './database'
import { Failure, refusalIn } from './failure'

const refuse = (statusCode: string, error: string, message: string) => new Failure(400, { statusCode, error, message })

const refusals = new Map([
  ['23505', refuse('409', 'Duplicate', 'The resource already exists')],
  ['23503', refuse('404', 'Bucket not found', 'Bucket not found')],
  ['42501', refuse('403', 'Unauthorized', 'new row violates row-level security policy')],
])

/** A `Blob` comes inside a form, under a field without a name; bytes come bare. */
async function uploadOf(request: Request): Promise<{ type: string; content: Buffer }> {
  const type = request.headers.get('content-type') || 'application/octet-stream'
  if (!type.startsWith('multipart/form-data')) return { type, content: Buffer.from(await request.arrayBuffer()) }
  const form = await request.formData().catch(() => new FormData())
  const file = [...form.values()].find((value) => typeof value !== 'string')
  if (!file) throw refuse('400', 'InvalidRequest', 'The form holds no file')
  return { type: file.type || 'application/octet-stream', content: Buffer.from(await file.arrayBuffer()) }
}

interface Limits {
  readonly file_size_limit: string | null
  readonly allowed_mime_types: readonly string[] | null
}

/** Whether a bucket takes a file of this kind and size. */
function checkLimits(limits: Limits | undefined, type: string, size: number): void {
  const { file_size_limit: largest = null, allowed_mime_types: kinds = null } = limits ?? {}
  if (largest !== null && size > Number(largest)) {
    throw refuse('413', 'Payload too large', 'The object exceeded the maximum allowed size')
  }
  const isAllowed = (kind: string) => (kind.endsWith('/*') ? type.startsWith(kind.slice(0, -1)) : type === kind)
  if (kinds && !kinds.some(isAllowed)) throw refuse('415', 'invalid_mime_type', `mime type ${type} is not supported`)
}

interface StoredFile {
  readonly content: Buffer<ArrayBuffer>
  readonly content_type: string
}

/** Files in buckets, under the row rights of `storage.objects`. */
export function storageRoutes(database: Database): Hono {
  const routes = new Hono()

  const find = 'select content, content_type from storage.objects where bucket_id = $1 and name = $2'
  const send = ([file]: StoredFile[]) => {
    if (!file) throw refuse('404', 'not_found', 'Object not found')
    return new Response(file.content, { headers: { 'content-type': file.content_type } })
  }
  // Whoever knows the address of a file in a public bucket may read it; no policy lets anybody look for others.
  routes.get('/object/public/:bucket/:path{.+}', async (context) => {
    const { bucket, path } = context.req.param()
    const isPublic = 'and exists (select from storage.buckets where id = bucket_id and public)'
    return send(await database.rows<StoredFile>(`${find} ${isPublic}`, [bucket, path]))
  })
  routes.on('GET', ['/object/authenticated/:bucket/:path{.+}', '/object/:bucket/:path{.+}'], async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const { bucket, path } = context.req.param()
    return send(await asCaller(database, caller, (own) => own.rows<StoredFile>(find, [bucket, path])))
  })

  routes.on(['POST', 'PUT'], '/object/:bucket/:path{.+}', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const { bucket, path } = context.req.param()
    const { type, content } = await uploadOf(context.req.raw)
    const replaces = context.req.method === 'PUT' || context.req.header('x-upsert') === 'true'
    const replace = `on conflict (bucket_id, name) do update
      set content = excluded.content, content_type = excluded.content_type, updated_at = now()`
    const text = `insert into storage.objects (bucket_id, name, content_type, content) values ($1, $2, $3, $4)
      ${replaces ? replace : ''}`
    await asCaller(database, caller, async (own) => {
      const [limits] = await own.rows<Limits>('select * from storage.buckets where id = $1', [bucket])
      checkLimits(limits, type, content.length)
      await own.rows(text, [bucket, path, type, content])
    })
    return context.json({ Id: `${bucket}/${path}`, Key: `${bucket}/${path}` })
  })

  routes.delete('/object/:bucket', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const { prefixes } = await objectOf(context.req.raw)
    const text = 'delete from storage.objects where bucket_id = $1 and name = any($2) returning id, bucket_id, name'
    const place = [context.req.param('bucket'), prefixes]
    return context.json(await asCaller(database, caller, (own) => own.rows(text, place)))
  })

  routes.onError((error, context) => {
    const known = error instanceof pg.DatabaseError ? (refusals.get(error.code ?? '') ?? refusalIn(error)) : error
    if (!(known instanceof Failure)) throw error
    return context.json(known.body, known.status as 400)
  })
  return routes
}
