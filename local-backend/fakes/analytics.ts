import { Hono } from 'hono'

import { objectOf } from '../server/body'

const maxEvents = 1_000

/**
 * The service that counts what people do. `POST /` takes an event; `GET /` shows the latest ones, the newest first,
 * to whoever develops.
 */
export function routes(): Hono {
  const events: object[] = []
  const service = new Hono()
  service.post('/', async (context) => {
    events.unshift({ at: new Date().toISOString(), ...(await objectOf(context.req.raw)) })
    events.splice(maxEvents)
    return context.json({}, 201)
  })
  service.get('/', (context) => context.json(events))
  return service
}
