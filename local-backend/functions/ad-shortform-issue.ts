import { rejectionResponse, errorResponse, type EdgeFunction } from '../server/edge-function'
import { claims } from './adverts/claims'
import { rejections } from './adverts/rejections'

const film = { path: '/fakes/films/master.m3u8', length: '15 seconds' }

/** Returns a short film to watch for candy, with the tokens that report that it was watched or its link was opened. */
export const handle: EdgeFunction = async ({ userId, database, baseUrl }) => {
  if (!userId) return errorResponse(401, 'Not signed in')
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
        view_token: claims.sign({ id, usedBy: 'viewer' }),
        more_token: claims.sign({ id, usedBy: 'visitor' }),
      },
    })
  } catch (error) {
    return rejectionResponse(error, rejections)
  }
}
