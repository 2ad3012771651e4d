import type { IncomingMessage } from 'node:http'

import { serve as listen } from '@hono/node-server'
import { WebSocketServer } from 'ws'

import { prefixHeader } from './address'
import { startBackend, type World } from './index'
import { webApplication } from './web-application'

export interface RunningBackend {
  /** Without a slash at its end. */
  readonly address: string
  stop(): Promise<void>
}

interface ServeOptions {
  /** 0 takes a free one. */
  readonly port: number
  /** The folder of a built web application, served under `/app/` of every world. */
  readonly dist?: string
}

/** The request as the world sees it: without the part of the path that leads to the world. */
function insideWorld(request: Request, prefix: string): Request {
  const url = new URL(request.url)
  url.pathname = url.pathname.slice(prefix.length) || '/'
  const inside = new Request(url, request)
  inside.headers.set(prefixHeader, prefix)
  return inside
}

/**
 * The backend over HTTP, on this machine only. `/` is the main world; `POST /worlds` makes another one,
 * with `{ tokenLife }` in seconds if need be, and says the path under which all of it lies.
 */
export async function serve({ port, dist }: ServeOptions): Promise<RunningBackend> {
  const backend = await startBackend()
  const main = await backend.openWorld()
  const worlds = new Map<string, World>()
  const application = dist ? webApplication(dist) : undefined

  async function makeWorld(request: Request): Promise<Response> {
    const wishes = (await request.json().catch(() => ({}))) as { tokenLife?: number }
    const world = await backend.openWorld()
    if (wishes.tokenLife !== undefined) world.tokenLife = wishes.tokenLife
    worlds.set(world.name, world)
    return Response.json({ name: world.name, path: `/w/${world.name}` }, { status: 201 })
  }

  /** Whose request it is, and which part of its path leads there. */
  function worldAt(pathname: string) {
    const [prefix = '', name = ''] = /^\/w\/([^/]+)/.exec(pathname) ?? []
    return { world: prefix ? worlds.get(name) : main, prefix, name }
  }

  async function answer(request: Request): Promise<Response> {
    const { pathname, origin } = new URL(request.url)
    if (pathname === '/worlds' && request.method === 'POST') return makeWorld(request)
    const { world, prefix, name } = worldAt(pathname)
    if (!world) return Response.json({ message: `There is no world "${name}"` }, { status: 404 })
    const path = pathname.slice(prefix.length)
    if (application && /^\/app(\/|$)/.test(path)) return application(request, path, origin + prefix)
    return world.fetch(prefix ? insideWorld(request, prefix) : request)
  }

  const sockets = new WebSocketServer({ noServer: true })
  sockets.on('connection', (socket, request: IncomingMessage) => {
    // Without a listener an invalid frame would end the process.
    socket.on('error', () => socket.terminate())
    const { pathname, searchParams } = new URL(`http://local${request.url}`)
    const { world, prefix } = worldAt(pathname)
    if (!world || pathname.slice(prefix.length) !== '/realtime/v1/websocket') return socket.close()
    const line = world.connect(searchParams.get('apikey') ?? '', (text) => socket.send(text))
    socket.on('message', (data: Buffer) => {
      line.receive(data.toString()).catch(() => socket.close())
    })
    socket.on('close', () => line.close())
  })

  return new Promise((resolve, reject) => {
    const server = listen({ fetch: answer, port, hostname: '127.0.0.1' }, (info) =>
      resolve({
        address: `http://127.0.0.1:${info.port}`,
        async stop() {
          const closed = new Promise((done) => server.close(done))
          for (const socket of sockets.clients) socket.terminate()
          if ('closeAllConnections' in server) server.closeAllConnections()
          await closed
          await backend.stop()
        },
      }),
    )
    server.on('upgrade', (request: IncomingMessage, socket, head) =>
      sockets.handleUpgrade(request, socket, head, (client) => sockets.emit('connection', client, request)),
    )
    server.once('error', (error) => {
      void backend.stop().then(() => reject(error))
    })
  })
}
