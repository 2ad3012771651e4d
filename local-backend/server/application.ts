/*
 * Assembles the HTTP interface of one world: the database routes, sign-in, storage, edge functions
 * and the fakes of external services, all on the same database. Requests pass the CORS middleware
 * first, then reach the route group under their prefix. Errors that a group does not handle itself
 * end in the handler at the bottom, which turns them into JSON.
 */
import { Hono } from 'hono'
import { cors } from 'hono/cors'
import pg from 'pg'

import { baseUrl } from './base-url'
import type { Database } from './database'
import { edgeFunctionRoutes } from './edge-functions'
import type { FakeService } from './fake-service'
import { HttpError } from './http-error'
import { restRoutes } from './rest'
import { signInRoutes } from './sign-in'
import { storageRoutes } from './storage'

const fakes = import.meta.glob<FakeService>(['../fakes/*.ts', '!../fakes/*.test.ts'], {
  import: 'routes',
  eager: true,
})

/** Whether a value has the wrong type or format (SQLSTATE class 22), which is the client's mistake. */
const isDataException = (error: Error) => error instanceof pg.DatabaseError && error.code?.startsWith('22')

/** All routes of one world. */
export function application(world: { database: Database; tokenLife: () => number }): Hono {
  const { database } = world
  // Hono runs handlers in the order of registration, so the CORS middleware has to precede the
  // routes.
  const app = new Hono()
  // Without `allowHeaders` the middleware allows all headers that a browser requests.
  app.use(cors({ origin: '*', exposeHeaders: ['content-range', 'date'], maxAge: 86_400 }))
  app.get('/health', (context) => context.json({ ok: true }))
  app.route('/rest/v1', restRoutes(database))
  app.route('/auth/v1', signInRoutes(world))
  app.route('/storage/v1', storageRoutes(database))
  app.route('/functions/v1', edgeFunctionRoutes(database))
  // Dispatches within the process, without a network connection, so a fake can call back into the
  // application that contains it.
  const call = async (path: string, body: object) =>
    app.request(path, { method: 'POST', body: JSON.stringify(body), headers: { 'content-type': 'application/json' } })
  for (const [path, routes] of Object.entries(fakes)) {
    // '../fakes/pictures.ts' becomes `pictures`, which is served at /fakes/pictures and also at
    // /cdn.
    const name = path.slice('../fakes/'.length, -'.ts'.length)
    const service = routes({ database, baseUrl, call })
    app.route(`/fakes/${name}`, service)
    if (name === 'pictures') app.route('/cdn', service)
  }
  app.notFound((context) => context.json({ message: `There is no route ${context.req.path}` }, 404))
  // The casts only satisfy the type checker; the real status is sent. A malformed number in SQL
  // (22P02) gives 400, a database error of another class 500.
  app.onError((error, context) => {
    if (error instanceof HttpError) return context.json(error.body, error.status as 400)
    if (isDataException(error)) return context.json({ message: error.message }, 400)
    return context.json({ message: error.message }, 500)
  })
  return app
}
