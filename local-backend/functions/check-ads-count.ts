import { refuse, type EdgeFunction } from '../server/edge-function'

const references = new Map([
  ['admob', 'ADMOB_CLAIM'],
  ['pangle', 'PANGLE_CLAIM'],
  ['internal', 'INTERNAL_IMPRESSION'],
])

interface Allowance {
  readonly hourly: number
  readonly daily: number
  readonly hourly_limit: number
  readonly daily_limit: number
  readonly next_at: string | null
}

/** Whether the caller may watch one more advert of a network now. */
export const handle: EdgeFunction = async ({ query, userId, database }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  const platform = query.get('platform') ?? ''
  const reference = references.get(platform)
  if (!reference) return refuse(400, `There are no adverts of "${platform}"`)
  const allowance = 'select * from server.ad_quota($1, $2)'
  const [{ hourly, daily, hourly_limit, daily_limit, next_at } = {} as Allowance] = await database.rows<Allowance>(
    allowance,
    [userId, reference],
  )
  return Response.json({
    allowed: next_at === null,
    limits: { [platform]: { hourly: hourly_limit, daily: daily_limit } },
    counts: { [platform]: { hourly, daily } },
    ...(next_at && { nextAvailableTime: next_at }),
  })
}
