import { Hono } from 'hono'
import { cors } from 'hono/cors'
import pg from 'pg'

import { baseUrl } from './address'
import type { Database } from './database'
import { edgeFunctionRoutes } from './edge-functions'
import { Failure } from './failure'
import type { FakeService } from './fake-service'
import { restRoutes } from './rest'
import { signInRoutes } from './sign-in'
import { storageRoutes } from './storage'

const outside = import.meta.glob<FakeService>(['../fakes/*.ts', '!../fakes/*.test.ts'], {
  import: 'routes',
  eager: true,
})

/** The database could not take a value for what its place wants, such as a list. */
const isUnreadable = (error: Error) => error instanceof pg.DatabaseError && error.code?.startsWith('22')

/** Everything that answers in one world. */
export function application(world: { database: Database; tokenLife: () => number }): Hono {
  const { database } = world
  const app = new Hono()
  // Without a list of its own it allows every header that a browser asks for.
  app.use(cors({ origin: '*', exposeHeaders: ['content-range', 'date'], maxAge: 86_400 }))
  app.get('/health', (context) => context.json({ ok: true }))
  app.route('/rest/v1', restRoutes(database))
  app.route('/auth/v1', signInRoutes(world))
  app.route('/storage/v1', storageRoutes(database))
  app.route('/functions/v1', edgeFunctionRoutes(database))
  const call = async (path: string, body: object) =>
    app.request(path, { method: 'POST', body: JSON.stringify(body), headers: { 'content-type': 'application/json' } })
  for (const [path, routes] of Object.entries(outside)) {
    const name = path.slice('../fakes/'.length, -'.ts'.length)
    const service = routes({ database, baseUrl, call })
    app.route(`/fakes/${name}`, service)
    if (name === 'pictures') app.route('/cdn', service)
  }
  app.notFound((context) => context.json({ message: `Nothing answers at ${context.req.path}` }, 404))
  app.onError((error, context) => {
    if (error instanceof Failure) return context.json(error.body, error.status as 400)
    if (isUnreadable(error)) return context.json({ message: error.message }, 400)
    return context.json({ message: error.message }, 500)
  })
  return app
}
