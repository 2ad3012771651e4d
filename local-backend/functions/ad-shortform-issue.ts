import { refusalOf, refuse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'
import { refusals } from './adverts/refusals'

const film = { path: '/fakes/films/master.m3u8', length: '15 seconds' }

/** Chooses a short film and promises candy for watching it. */
export const handle: EdgeFunction = async ({ userId, database, baseUrl }) => {
  if (!userId) return refuse(401, 'Nobody is signed in')
  try {
    const [reward] = await database.rows<{ id: string }>('select id from server.create_ad_reward($1, $2, null, $3)', [
      userId,
      'INTERNAL_IMPRESSION',
      film.length,
    ])
    const { id } = reward!
    return Response.json({
      impression_id: id,
      ad: { video_url: baseUrl + film.path, cta_url: 'https://tickets.example/dawn-garden' },
      tokens: {
        view_token: claims.write({ id, usedBy: 'viewer' }),
        more_token: claims.write({ id, usedBy: 'visitor' }),
      },
    })
  } catch (error) {
    return refusalOf(error, refusals)
  }
}
