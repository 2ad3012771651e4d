/*
 * Serves the modules of the functions folder over HTTP. A request is matched to a module by name,
 * its caller is identified and its body parsed, and the function receives all this as one object.
 * Whatever throws on the way, the function included, ends in the error handler of these routes.
 */
import { Hono } from 'hono'

import { baseUrl } from './base-url'
import { isObject } from './body'
import { callerOf } from './caller'
import type { Database } from './database'
import type { EdgeFunction } from './edge-function'
import { HttpError, httpErrorFrom } from './http-error'

/**
 * Maps paths such as '../functions/name.ts' to the `handle` export itself, loaded at start.
 */
const allFunctions = import.meta.glob<EdgeFunction | undefined>(['../functions/*.ts', '!../functions/*.test.ts'], {
  import: 'handle',
  eager: true,
})

const internalError = ({ message }: Error) => new HttpError(500, { message })

/**
 * An empty body and valid JSON that is no object, such as [1], both give {}; only malformed text
 * is refused.
 */
async function bodyOf(request: Request): Promise<Record<string, unknown>> {
  const text = await request.text()
  try {
    const body: unknown = JSON.parse(text || '{}')
    return isObject(body) ? body : {}
  } catch {
    throw new HttpError(400, { message: 'The body is not valid JSON' })
  }
}

/** `functions/<name>.ts` is served at `/functions/v1/<name>`. */
export function edgeFunctionRoutes(database: Database, functions = allFunctions): Hono {
  const routes = new Hono()
  routes.all('/:name', async (context) => {
    const name = context.req.param('name')
    const handle = functions[`../functions/${name}.ts`]
    if (!handle) throw new HttpError(404, { message: `There is no function "${name}"` })
    const { headers, url } = context.req.raw
    // An invalid token ends the request with 401 here, but a missing one gives a null `userId` and
    // the function still runs.
    const { userId } = await callerOf(headers)
    const body = await bodyOf(context.req.raw)
    const ip = headers.get('x-forwarded-for') ?? '127.0.0.1'
    return handle({
      body,
      query: new URL(url).searchParams,
      headers,
      userId,
      ip,
      database,
      baseUrl: baseUrl(context.req.raw),
    })
  })
  routes.onError((error, context) => {
    // The order matters: an HttpError keeps its status, a database error with a code like PT403
    // becomes 403, and the rest become 500.
    const { status, body } = error instanceof HttpError ? error : (httpErrorFrom(error) ?? internalError(error))
    return context.json(body, status as 500)
  })
  return routes
}
