import { Hono } from 'hono'

const maxReports = 200

/** Extracts the errors and messages from a Sentry envelope, which has one JSON object a line. */
const reportsIn = (envelope: string): object[] =>
  envelope
    .split('\n')
    .filter(Boolean)
    .map((line) => JSON.parse(line) as object)
    .filter((item) => 'exception' in item || 'message' in item)

/** The error reporting service. For developers, `GET /` lists the latest reports, the newest first. */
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
