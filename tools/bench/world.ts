import { serve } from '@hono/node-server'

import { seedLargeVote } from '../../local-backend/seed'
import { startBackend } from '../../local-backend/server'
import { webApplication } from '../../local-backend/server/web-application'

/** A world with one vote of many candidates, the built application under /app/ and the pages to compare it with. */
export async function benchWorld({
  application,
  pages,
  candidates,
}: {
  application: string
  pages: string
  candidates: number
}) {
  const backend = await startBackend()
  const opened = await backend.openWorld()
  const { database } = opened
  const voteId = await seedLargeVote(database, candidates)
  const [app, bare] = [webApplication(application), webApplication(pages)]

  const server = serve({
    port: 0,
    hostname: '127.0.0.1',
    fetch(request: Request) {
      const { pathname, origin } = new URL(request.url)
      if (pathname.startsWith('/app/')) return app(request, pathname, origin)
      if (pathname.startsWith('/bench/')) return bare(request, pathname.replace('/bench', '/app'), origin)
      return opened.fetch(request)
    },
  })
  await new Promise((resolve) => server.once('listening', resolve))
  const place = server.address()
  if (!place || typeof place === 'string') throw new Error('The server has no port')

  return {
    address: `http://127.0.0.1:${place.port}`,
    voteId,
    /** So many candidates near the top get new votes, and most of them another rank. */
    async vote(changed: number) {
      await database.rows(
        `update vote_item set vote_total = vote_total + 1 + (random() * 400)::int where id in
          (select id from vote_item where vote_id = $1 order by vote_total desc limit $2)`,
        [voteId, changed],
      )
    },
    async stop() {
      server.close()
      if ('closeAllConnections' in server) server.closeAllConnections()
      await backend.stop()
    },
  }
}
