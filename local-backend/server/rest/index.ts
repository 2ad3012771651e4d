import { Hono, type Context } from 'hono'
import pg from 'pg'

import { asCaller, callerOf } from '../caller'
import type { Database } from '../database'
import { Failure, statusIn } from '../failure'
import { catalogueOf } from './catalogue'
import { readQuery } from './grammar'
import { callProcedure, countRows, readRows, writeRows, type Query, type Write } from './statements'

interface Answer {
  readonly body: string | null
  readonly count: number
}

const run = async (database: Database, { text, values }: Query): Promise<Answer> => {
  const [answer] = await database.rows<Answer>(text, [...values])
  return answer ?? { body: '[]', count: 0 }
}

const wantsObject = (context: Context) =>
  context.req.header('accept')?.includes('application/vnd.pgrst.object') ?? false

/** The one row that the caller insists on. Thrown inside the transaction, the refusal undoes a write. */
function onlyRow({ body, count }: Answer): string {
  if (count === 1 && body) return body.trim().slice(1, -1)
  throw new Failure(406, {
    code: 'PGRST116',
    message: 'Cannot coerce the result to a single JSON object',
    details: `The result contains ${count} rows`,
    hint: null,
  })
}

async function bodyOf(context: Context, whenEmpty?: unknown): Promise<unknown> {
  const text = await context.req.text()
  if (!text && whenEmpty !== undefined) return whenEmpty
  try {
    return JSON.parse(text)
  } catch {
    throw new Failure(400, { code: 'PGRST102', message: 'The body is not valid JSON', details: null, hint: null })
  }
}

const pastTheEnd = (first: number, total: number) =>
  new Failure(416, {
    code: 'PGRST103',
    message: 'Requested range not satisfiable',
    details: `An offset of ${first} was requested, but there are only ${total} rows.`,
    hint: null,
  })

const json = (body: string, status: number, headers: Record<string, string> = {}) =>
  new Response(body, { status, headers: { 'content-type': 'application/json; charset=utf-8', ...headers } })

const preferences = (context: Context) => new Set((context.req.header('prefer') ?? '').split(/,\s*/))

function statusOf(error: pg.DatabaseError, anonymous: boolean): number {
  if (error.code === '42501') return anonymous ? 401 : 403
  if (error.code === '57014') return 500 // took too long
  if (error.code === '23505' || error.code === '23503') return 409
  return statusIn(error) ?? 400
}

/** Tables and procedures over HTTP, under the rights of whoever asks. */
export function restRoutes(database: Database): Hono {
  const catalogue = catalogueOf(database)
  const routes = new Hono()

  routes.on(['GET', 'POST'], '/rpc/:name', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const isRead = context.req.method === 'GET'
    const parameters = new URL(context.req.url).searchParams
    const body = isRead ? Object.fromEntries(parameters) : await bodyOf(context, {})
    const level = readQuery(isRead ? new URLSearchParams() : parameters)
    const call = callProcedure(await catalogue(), context.req.param('name'), body, level)
    const text = await asCaller(database, caller, async (own) => {
      const answer = await run(own, call)
      return wantsObject(context) && !call.single ? onlyRow(answer) : (answer.body ?? 'null')
    })
    return call.silent ? new Response(null, { status: 204 }) : json(text, 200)
  })

  routes.get('/:table', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const level = readQuery(new URL(context.req.url).searchParams)
    const name = context.req.param('table')
    const known = await catalogue()
    const counts = preferences(context).has('count=exact')
    return asCaller(database, caller, async (own) => {
      const answer = await run(own, readRows(known, name, level))
      const total = counts ? (await run(own, countRows(known, name, level))).count : undefined
      const first = level.offset ?? 0
      if (total !== undefined && first > total) throw pastTheEnd(first, total)
      const range = answer.count ? `${first}-${first + answer.count - 1}` : '*'
      const status = total === undefined || answer.count === total ? 200 : 206
      const text = wantsObject(context) ? onlyRow(answer) : answer.body!
      return json(text, status, { 'content-range': `${range}/${total ?? '*'}` })
    })
  })

  routes.on(['POST', 'PATCH', 'DELETE'], '/:table', async (context) => {
    const caller = await callerOf(context.req.raw.headers)
    const parameters = new URL(context.req.url).searchParams
    const method = context.req.method as Write['method']
    const wishes = preferences(context)
    const merge = wishes.has('resolution=merge-duplicates')
    const returning = wishes.has('return=representation')
    const write = writeRows(await catalogue(), context.req.param('table'), readQuery(parameters), {
      method,
      body: method === 'DELETE' ? undefined : await bodyOf(context),
      columns: parameters.get('columns'),
      conflict:
        merge || wishes.has('resolution=ignore-duplicates')
          ? { merge, columns: parameters.get('on_conflict') }
          : undefined,
      returning,
    })
    const text = await asCaller(database, caller, async (own) => {
      const answer = await run(own, write)
      return returning && wantsObject(context) ? onlyRow(answer) : answer.body
    })
    if (returning && text !== null) return json(text, method === 'POST' ? 201 : 200)
    return new Response(null, { status: method === 'POST' ? 201 : 204 })
  })

  routes.onError(async (error, context) => {
    if (error instanceof Failure) return json(JSON.stringify(error.body), error.status)
    if (!(error instanceof pg.DatabaseError)) throw error
    const { code, message, detail, hint } = error
    const { role } = await callerOf(context.req.raw.headers)
    const body = JSON.stringify({ code, message, details: detail ?? null, hint: hint ?? null })
    return json(body, statusOf(error, role === 'anon'))
  })
  return routes
}
