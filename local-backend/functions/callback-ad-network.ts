import { reports } from '../fakes/adverts/reports'
import { refuse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'

/** A network tells that an advert was watched or a mission done. It may say so again; candy comes once. */
export const handle: EdgeFunction = async ({ body, database }) => {
  const report = reports.read(body.report)
  if (!report) return refuse(403, 'No network of ours has signed this')
  if ('claim' in report) {
    const claim = claims.read(report.claim)
    if (claim?.usedBy !== 'network') return refuse(400, 'We have not made this claim')
    await database.rows('select server.settle_ad_reward($1, $2)', [claim.id, report.isValid ? 'GRANTED' : 'DENIED'])
  } else {
    const { network, transaction, userId, amount } = report
    await database.rows('select server.grant_mission_reward($1, $2, $3, $4)', [network, transaction, userId, amount])
  }
  return Response.json({ ok: true })
}
