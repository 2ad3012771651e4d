/*
 * Serves video details from the database, fixed channel details, and thumbnails as redirects to
 * banner images under `/cdn`. The key check covers the two data routes but not the thumbnails.
 */
import { Hono } from 'hono'

import configuration from '../../config/local.json'
import type { FakeServiceWorld } from '../server/fake-service'

/** The video service: details and thumbnails of the videos in the table `media`. */
export function routes({ database, baseUrl }: FakeServiceWorld): Hono {
  const service = new Hono()
  // Must stay above the data routes, since Hono runs handlers in the order of their registration.
  service.use('/youtube/v3/*', async (context, next) => {
    if (context.req.query('key') === configuration.api_keys.youtube) return next()
    return context.json({ error: { code: 403, message: 'The API key is invalid' } }, 403)
  })
  service.get('/youtube/v3/videos', async (context) => {
    const items = await database.rows(
      `select video_id as id, json_build_object('title', title ->> 'ko', 'channelTitle', 'Quorvi TV',
          'channelId', 'quorvi-tv', 'publishedAt', created_at) as snippet,
        json_build_object('viewCount', (48000 + id * 7919)::text) as statistics
      from media where video_id = $1`,
      [context.req.query('id')],
    )
    return context.json({ items })
  })
  service.get('/youtube/v3/channels', (context) =>
    context.json({ items: [{ id: context.req.query('id'), snippet: { title: 'Quorvi TV' } }] }),
  )
  service.get('/vi/:id/:file', (context) => {
    // The digits at the end of the id choose the banner, and `Number` drops leading zeros:
    // "quorvi-04" leads to 4.svg. An id without such digits gets banner 1.
    const number = /\d+$/.exec(context.req.param('id'))?.[0] ?? '1'
    return context.redirect(`${baseUrl(context.req.raw)}/cdn/banner/${Number(number)}.svg?w=320`)
  })
  return service
}
