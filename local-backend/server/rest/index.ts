/*
 * Serves tables and procedures over HTTP by turning a request into one or two SQL statements and
 * their result into a response. A handler first resolves the caller from the headers, so a bad
 * token is refused before the catalogue is asked for anything. It then parses the query string and
 * runs the built statement through `run`, inside the transaction that `asCaller` opens. Checks
 * that need the result, such as `singleRow` and the offset check, throw inside that transaction.
 * Errors of the handlers meet in `onError`, which answers `HttpError` and PostgreSQL errors as
 * JSON.
 */
import { Hono, type Context } from 'hono'
import pg from 'pg'

import { asCaller, callerOf } from '../caller'
import type { Database } from '../database'
import { HttpError, statusFromCode } from '../http-error'
import { catalogueOf } from './catalogue'
import { parseQuery } from './grammar'
import { restError } from './rest-error'
import { countQuery, procedureQuery, selectQuery, writeQuery, type Query, type Write } from './statements'

interface Result {
  readonly body: string | null
  readonly count: number
}

/**
 * A statement that returns no row, such as a write without `returning`, counts as an empty list.
 */
const run = async (database: Database, { text, values }: Query): Promise<Result> => {
  const [result] = await database.rows<Result>(text, [...values])
  return result ?? { body: '[]', count: 0 }
}

/**
 * Matches a part of the header, so `application/vnd.pgrst.object+json` is recognised too.
 */
const wantsObject = (context: Context) =>
  context.req.header('accept')?.includes('application/vnd.pgrst.object') ?? false

/** Returns the only row, or throws. Call it inside the transaction, so that the error rolls back a write. */
function singleRow({ body, count }: Result): string {
  // With one row the body is a list of one element, so cutting off the brackets leaves the object:
  // `[{"id":1}]` becomes `{"id":1}`.
  if (count === 1 && body) return body.trim().slice(1, -1)
  const message = 'Cannot coerce the result to a single JSON object'
  throw restError(406, 'PGRST116', message, `The result contains ${count} rows`)
}

/**
 * Without `whenEmpty` an empty body reaches `JSON.parse`, which throws, so it gets status 400 like
 * other invalid JSON.
 */
async function bodyOf(context: Context, whenEmpty?: unknown): Promise<unknown> {
  const text = await context.req.text()
  if (!text && whenEmpty !== undefined) return whenEmpty
  try {
    return JSON.parse(text)
  } catch {
    throw restError(400, 'PGRST102', 'The body is not valid JSON')
  }
}

function offsetError(offset: number, total: number) {
  const details = `An offset of ${offset} was requested, but there are only ${total} rows.`
  return restError(416, 'PGRST103', 'Requested range not satisfiable', details)
}

const json = (body: string, status: number, headers: Record<string, string> = {}) =>
  new Response(body, { status, headers: { 'content-type': 'application/json; charset=utf-8', ...headers } })

/**
 * `return=representation, count=exact` becomes a set of two strings. Without the header no
 * preference is found.
 */
const preferencesOf = (context: Context) => new Set((context.req.header('prefer') ?? '').split(/,\s*/))

/**
 * The first match decides. `P0002` gives 500, but `P0001`, the code of a plain `raise`, passes on
 * to `statusFromCode` and ends as 400 if that knows no status.
 */
function statusOf(error: pg.DatabaseError, isAnonymous: boolean): number {
  if (error.code === '42501') return isAnonymous ? 401 : 403 // insufficient privilege
  if (error.code === '57014') return 500 // statement timeout
  if (/^P0(?!001)/.test(error.code ?? '')) return 500 // error in PL/pgSQL, except one of a plain `raise`
  if (error.code === '23505' || error.code === '23503') return 409 // unique or foreign key violation
  return statusFromCode(error) ?? 400
}

/** Tables and procedures over HTTP, like PostgREST. Row level security applies. */
export function restRoutes(database: Database): Hono {
  const catalogue = catalogueOf(database)
  const routes = new Hono()

  routes.on(['GET', 'POST'], '/rpc/:name', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const isGet = context.req.method === 'GET'
    const parameters = new URL(context.req.url).searchParams
    // In a GET request the query string holds the arguments, as strings. If a name is repeated,
    // its last value counts.
    const body = isGet ? Object.fromEntries(parameters) : await bodyOf(context, {})
    // The arguments of a GET must not be read as filters, so its level is parsed from an empty
    // query.
    const level = parseQuery(isGet ? new URLSearchParams() : parameters)
    const call = procedureQuery(await catalogue(), context.req.param('name'), body, level)
    const text = await asCaller(database, caller, async (transaction) => {
      const result = await run(transaction, call)
      // A single value is not wrapped in a list, so there is nothing for `singleRow` to unwrap. An
      // SQL null becomes the JSON text `null`.
      return wantsObject(context) && !call.isSingle ? singleRow(result) : (result.body ?? 'null')
    })
    return call.isVoid ? new Response(null, { status: 204 }) : json(text, 200)
  })

  routes.get('/:table', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const level = parseQuery(new URL(context.req.url).searchParams)
    const name = context.req.param('table')
    const currentCatalogue = await catalogue()
    const countsRows = preferencesOf(context).has('count=exact')
    return asCaller(database, caller, async (transaction) => {
      const result = await run(transaction, selectQuery(currentCatalogue, name, level))
      // The page may be cut by limit and offset, so the total needs a second query. It runs only
      // on request.
      const total = countsRows ? (await run(transaction, countQuery(currentCatalogue, name, level))).count : undefined
      const offset = level.offset ?? 0
      // An offset equal to the total is allowed and returns an empty list: with 5 rows, offset 5
      // passes and 6 fails.
      if (total !== undefined && offset > total) throw offsetError(offset, total)
      // Both ends are inclusive. Offset 20 with 10 returned rows of 45 gives `20-29/45` and status
      // 206.
      const range = result.count ? `${offset}-${offset + result.count - 1}` : '*'
      const status = total === undefined || result.count === total ? 200 : 206
      const text = wantsObject(context) ? singleRow(result) : result.body!
      return json(text, status, { 'content-range': `${range}/${total ?? '*'}` })
    })
  })

  routes.on(['POST', 'PATCH', 'DELETE'], '/:table', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const parameters = new URL(context.req.url).searchParams
    const method = context.req.method as Write['method']
    const preferences = preferencesOf(context)
    // If both resolutions are sent, merging wins.
    const merge = preferences.has('resolution=merge-duplicates')
    const returning = preferences.has('return=representation')
    const write = writeQuery(await catalogue(), context.req.param('table'), parseQuery(parameters), {
      method,
      body: method === 'DELETE' ? undefined : await bodyOf(context),
      columns: parameters.get('columns'),
      conflict:
        merge || preferences.has('resolution=ignore-duplicates')
          ? { merge, columns: parameters.get('on_conflict') }
          : undefined,
      returning,
    })
    const text = await asCaller(database, caller, async (transaction) => {
      const result = await run(transaction, write)
      return returning && wantsObject(context) ? singleRow(result) : result.body
    })
    if (returning && text !== null) return json(text, method === 'POST' ? 201 : 200)
    return new Response(null, { status: method === 'POST' ? 201 : 204 })
  })

  routes.onError(async (error, context) => {
    if (error instanceof HttpError) return json(JSON.stringify(error.body), error.status)
    if (!(error instanceof pg.DatabaseError)) throw error
    const { code, message, detail, hint } = error
    // The handler's caller is out of reach here, so it is resolved again: a missing privilege is
    // 401 for an anonymous caller and 403 for others.
    const { role } = await callerOf(context.req.raw.headers)
    const body = JSON.stringify({ code, message, details: detail ?? null, hint: hint ?? null })
    return json(body, statusOf(error, role === 'anon'))
  })
  return routes
}
