/*
 * Turns a signed report into a change in the database. A report with a claim settles that ad
 * reward, and another one grants a mission reward. No sign-in is involved, so the signature must
 * be verified first.
 */
import { reports } from '../fakes/adverts/reports'
import { errorResponse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'

/** Called by ad networks after an ad was watched or a mission completed. Idempotent: networks repeat callbacks. */
export const handle: EdgeFunction = async ({ body, database }) => {
  const report = reports.verify(body.report)
  if (!report) return errorResponse(403, 'The signature is invalid')
  if ('claim' in report) {
    const claim = claims.verify(report.claim)
    // The claim has its own signature, and tokens for short films are refused here.
    if (claim?.usedBy !== 'network') return errorResponse(400, 'The claim is invalid')
    await database.rows('select server.settle_ad_reward($1, $2)', [claim.id, report.isValid ? 'GRANTED' : 'DENIED'])
  } else {
    const { network, transaction, userId, amount } = report
    await database.rows('select server.grant_mission_reward($1, $2, $3, $4)', [network, transaction, userId, amount])
  }
  return Response.json({ ok: true })
}
