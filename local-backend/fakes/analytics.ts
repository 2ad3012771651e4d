import { Hono } from 'hono'

import { objectOf } from '../server/body'

const maxEvents = 1_000

/**
 * The analytics service. `POST /` stores an event. For developers, `GET /` lists the latest events, the newest first.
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
