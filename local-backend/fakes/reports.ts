import { Hono } from 'hono'

const maxReports = 200

/** What was reported, out of an envelope with a line of JSON for each thing in it and about it. */
const reportsIn = (envelope: string): object[] =>
  envelope
    .split('\n')
    .filter(Boolean)
    .map((line) => JSON.parse(line) as object)
    .filter((thing) => 'exception' in thing || 'message' in thing)

/** The service that takes error reports. `GET /` shows the latest ones, the newest first, to whoever develops. */
export function routes(): Hono {
  const reports: object[] = []
  const service = new Hono()
  service.post('/api/:project/envelope/', async (context) => {
    reports.unshift(...reportsIn(await context.req.text()))
    reports.splice(maxReports)
    return context.json({})
  })
  service.get('/', (context) => context.json(reports))
  return service
}
