/*
 * Stores, serves and deletes files as rows of `storage.objects`. Apart from reads of public
 * buckets, the queries run through `asCaller` with the caller found in the request headers, so the
 * database decides what is visible or allowed. Uploads also pass the limits of their bucket before
 * they are written. Errors of the database and of these routes meet in the handler at the end,
 * which gives them the body that the client expects.
 */
import { Hono } from 'hono'
import pg from 'pg'

import { objectOf } from './body'
import { asCaller, callerOf } from './caller'
import type { Database } from './database'
import { HttpError, httpErrorFrom } from './http-error'

/** The status code is in the body: the response itself always has the status 400. */
const storageError = (statusCode: string, error: string, message: string) =>
  new HttpError(400, { statusCode, error, message })

/**
 * The keys are PostgreSQL error codes: unique violation, foreign key violation and insufficient
 * privilege. The second arises when an object names a bucket that does not exist.
 */
const databaseErrors = new Map([
  ['23505', storageError('409', 'Duplicate', 'The resource already exists')],
  ['23503', storageError('404', 'Bucket not found', 'Bucket not found')],
  ['42501', storageError('403', 'Unauthorized', 'new row violates row-level security policy')],
])

/** Returns the uploaded file. The client sends a `Blob` in a form, in a field without a name, and bytes as the body. */
async function uploadOf(request: Request): Promise<{ type: string; content: Buffer }> {
  const type = request.headers.get('content-type') || 'application/octet-stream'
  if (!type.startsWith('multipart/form-data')) return { type, content: Buffer.from(await request.arrayBuffer()) }
  // A form that cannot be parsed counts as an empty one, so it ends in the same error as a form
  // without a file.
  const form = await request.formData().catch(() => new FormData())
  // Text fields arrive as strings and are skipped; the first file wins, whatever its field is
  // called.
  const file = [...form.values()].find((value) => typeof value !== 'string')
  if (!file) throw storageError('400', 'InvalidRequest', 'The form has no file')
  return { type: file.type || 'application/octet-stream', content: Buffer.from(await file.arrayBuffer()) }
}

interface Limits {
  readonly file_size_limit: string | null
  readonly allowed_mime_types: readonly string[] | null
}

/** Throws if the bucket does not accept files of this type or size. */
function checkLimits(limits: Limits | undefined, type: string, size: number): void {
  // Without a bucket row there are no limits here, and the insert that follows decides the
  // outcome.
  const { file_size_limit: maxSize = null, allowed_mime_types: types = null } = limits ?? {}
  // The limit is inclusive: with a limit of 1000, a file of 1000 bytes passes and one of 1001 is
  // refused. The limit arrives as text, hence the conversion.
  if (maxSize !== null && size > Number(maxSize)) {
    throw storageError('413', 'Payload too large', 'The object exceeded the maximum allowed size')
  }
  const matches = (allowed: string) =>
    allowed.endsWith('/*') ? type.startsWith(allowed.slice(0, -1)) : type === allowed
  // Null allows every type, but an empty list allows none.
  if (types && !types.some(matches))
    throw storageError('415', 'invalid_mime_type', `mime type ${type} is not supported`)
}

interface StoredFile {
  readonly content: Buffer<ArrayBuffer>
  readonly content_type: string
}

/** Files in buckets. The row level security of `storage.objects` applies. */
export function storageRoutes(database: Database): Hono {
  const routes = new Hono()

  // The text ends inside its `where` clause so that the public route can append a condition.
  const find = 'select content, content_type from storage.objects where bucket_id = $1 and name = $2'
  // A file that row level security hides yields no row either, so the caller cannot tell it from a
  // missing one.
  const send = ([file]: StoredFile[]) => {
    if (!file) throw storageError('404', 'not_found', 'Object not found')
    return new Response(file.content, { headers: { 'content-type': file.content_type } })
  }
  // Reads a file of a public bucket without row level security: everyone who has the URL may read it.
  routes.get('/object/public/:bucket/:path{.+}', async (context) => {
    const { bucket, path } = context.req.param()
    const isPublic = 'and exists (select from storage.buckets where id = bucket_id and public)'
    return send(await database.rows<StoredFile>(`${find} ${isPublic}`, [bucket, path]))
  })
  // This must stay below the public route, and `authenticated` before the general path:
  // `/object/:bucket/…` would otherwise match them too, taking `public` or `authenticated` for a
  // bucket name.
  routes.on('GET', ['/object/authenticated/:bucket/:path{.+}', '/object/:bucket/:path{.+}'], async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const { bucket, path } = context.req.param()
    return send(await asCaller(database, caller, (transaction) => transaction.rows<StoredFile>(find, [bucket, path])))
  })

  routes.on(['POST', 'PUT'], '/object/:bucket/:path{.+}', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const { bucket, path } = context.req.param()
    const { type, content } = await uploadOf(context.req.raw)
    // Without either sign of replacement, an existing name breaks the unique constraint and is
    // reported as `Duplicate`.
    const replaces = context.req.method === 'PUT' || context.req.header('x-upsert') === 'true'
    const replace = `on conflict (bucket_id, name) do update
      set content = excluded.content, content_type = excluded.content_type, updated_at = now()`
    const text = `insert into storage.objects (bucket_id, name, content_type, content) values ($1, $2, $3, $4)
      ${replaces ? replace : ''}`
    // The limits are checked before the insert in the same callback, so a refused file is never
    // written.
    await asCaller(database, caller, async (transaction) => {
      const [limits] = await transaction.rows<Limits>('select * from storage.buckets where id = $1', [bucket])
      checkLimits(limits, type, content.length)
      await transaction.rows(text, [bucket, path, type, content])
    })
    return context.json({ Id: `${bucket}/${path}`, Key: `${bucket}/${path}` })
  })

  routes.delete('/object/:bucket', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const { prefixes } = await objectOf(context.req.raw)
    // The answer lists the rows that were really deleted; names that do not exist or that the
    // caller may not delete are simply absent.
    const text = 'delete from storage.objects where bucket_id = $1 and name = any($2) returning id, bucket_id, name'
    const values = [context.req.param('bucket'), prefixes]
    return context.json(await asCaller(database, caller, (transaction) => transaction.rows(text, values)))
  })

  routes.onError((error, context) => {
    // Database errors without an entry in the map get the general translation. Anything that is
    // still not an `HttpError` is thrown on.
    const response =
      error instanceof pg.DatabaseError ? (databaseErrors.get(error.code ?? '') ?? httpErrorFrom(error)) : error
    if (!(response instanceof HttpError)) throw error
    // The cast only satisfies the type checker; the status sent is the one the error carries.
    return context.json(response.body, response.status as 400)
  })
  return routes
}
