/*
 * Puts a local backend with one seeded vote behind a small HTTP server, which hands each request
 * by its path to the built application, the reference pages, the photograph or the backend. The
 * returned functions work on the same database as that backend, so a measurement can change totals
 * or the end of the vote while a page is open. Call `stop` at the end: it closes the server before
 * the backend.
 */
import { serve } from '@hono/node-server'

import { seedLargeVote } from '../../local-backend/seed'
import { startBackend } from '../../local-backend/server'
import { webApplication } from '../../local-backend/server/web-application'

/** Serves a world with one vote of many candidates, the built application under /app/ and reference pages under /bench/. */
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
  // Negative minutes lie in the past: `endIn(-1)` makes the vote one that ended a minute ago.
  const endIn = (minutes: number) =>
    database.rows('update vote set stop_at = now() + make_interval(mins => $2) where id = $1', [voteId, minutes])
  await endIn(60) // the home shows the vote that ends first at the top
  const [app, bare] = [webApplication(application), webApplication(pages)]

  let photograph: Uint8Array<ArrayBuffer> | undefined

  const server = serve({
    port: 0,
    hostname: '127.0.0.1',
    fetch(request: Request) {
      const { pathname, origin } = new URL(request.url)
      if (pathname.startsWith('/app/')) return app(request, pathname, origin)
      // Both handlers get paths under /app/: /bench/bare.html is passed on as /app/bare.html.
      if (pathname.startsWith('/bench/')) return bare(request, pathname.replace('/bench', '/app'), origin)
      // Until `usePhotograph` is called, requests under /cdn/ go on to the backend.
      if (photograph && pathname.startsWith('/cdn/')) {
        return new Response(photograph, {
          headers: {
            'content-type': 'image/jpeg',
            'access-control-allow-origin': '*',
            'cache-control': 'max-age=86400',
          },
        })
      }
      return opened.fetch(request)
    },
  })
  // With port 0 the system picks a free port, which is known only once the server listens.
  await new Promise((resolve) => server.once('listening', resolve))
  const socket = server.address()
  if (!socket || typeof socket === 'string') throw new Error('The server has no port')

  return {
    address: `http://127.0.0.1:${socket.port}`,
    voteId,
    endIn,
    /** Serves this photograph for every image. */
    usePhotograph(bytes: Buffer) {
      photograph = new Uint8Array(bytes)
    },
    /** Adds votes to this many random candidates. */
    async vote(candidateCount: number) {
      await database.rows(
        `update vote_item set vote_total = vote_total + 1 + (random() * 400)::int where id in
          (select id from vote_item where vote_id = $1 order by random() limit $2)`,
        [voteId, candidateCount],
      )
    },
    async stop() {
      server.close()
      // `close` alone would let open connections go on.
      if ('closeAllConnections' in server) server.closeAllConnections()
      await backend.stop()
    },
  }
}
