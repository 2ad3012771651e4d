import type { IncomingMessage } from 'node:http'

import { serve as listen } from '@hono/node-server'
import { WebSocketServer } from 'ws'

import { prefixHeader } from './base-url'
import { startBackend, type World } from './index'
import { webApplication } from './web-application'

export interface RunningBackend {
  /** Without a trailing slash. */
  readonly address: string
  stop(): Promise<void>
}

interface ServeOptions {
  /** 0 selects a free port. */
  readonly port: number
  /** The folder of a built web application, served under `/app/` of every world. */
  readonly dist?: string
}

/** Removes the prefix of the world from the path of a request, and passes it in a header instead. */
function removePrefix(request: Request, prefix: string): Request {
  const url = new URL(request.url)
  url.pathname = url.pathname.slice(prefix.length) || '/'
  const forwarded = new Request(url, request)
  forwarded.headers.set(prefixHeader, prefix)
  return forwarded
}

/**
 * Serves the backend over HTTP, on the loopback interface only. The main world is at `/`. `POST /worlds` opens another
 * one and returns its path. The optional body `{ tokenLife }` sets the lifetime of its access tokens, in seconds.
 */
export async function serve({ port, dist }: ServeOptions): Promise<RunningBackend> {
  const backend = await startBackend()
  const main = await backend.openWorld()
  const worlds = new Map<string, World>()
  const application = dist ? webApplication(dist) : undefined

  async function addWorld(request: Request): Promise<Response> {
    const options = (await request.json().catch(() => ({}))) as { tokenLife?: number }
    const world = await backend.openWorld()
    if (options.tokenLife !== undefined) world.tokenLife = options.tokenLife
    worlds.set(world.name, world)
    return Response.json({ name: world.name, path: `/w/${world.name}` }, { status: 201 })
  }

  /** Finds the world for a path, and the prefix of the path that names it. */
  function worldAt(pathname: string) {
    const [prefix = '', name = ''] = /^\/w\/([^/]+)/.exec(pathname) ?? []
    return { world: prefix ? worlds.get(name) : main, prefix, name }
  }

  async function handleRequest(request: Request): Promise<Response> {
    const { pathname, origin } = new URL(request.url)
    if (pathname === '/worlds' && request.method === 'POST') return addWorld(request)
    const { world, prefix, name } = worldAt(pathname)
    if (!world) return Response.json({ message: `There is no world "${name}"` }, { status: 404 })
    const path = pathname.slice(prefix.length)
    if (application && /^\/app(\/|$)/.test(path)) return application(request, path, origin + prefix)
    return world.fetch(prefix ? removePrefix(request, prefix) : request)
  }

  const sockets = new WebSocketServer({ noServer: true })
  sockets.on('connection', (socket, request: IncomingMessage) => {
    // Without a listener an invalid frame would end the process.
    socket.on('error', () => socket.terminate())
    const { pathname, searchParams } = new URL(`http://local${request.url}`)
    const { world, prefix } = worldAt(pathname)
    if (!world || pathname.slice(prefix.length) !== '/realtime/v1/websocket') return socket.close()
    const connection = world.connect(searchParams.get('apikey') ?? '', (text) => socket.send(text))
    socket.on('message', (data: Buffer) => {
      connection.receive(data.toString()).catch(() => socket.close())
    })
    socket.on('close', () => connection.close())
  })

  return new Promise((resolve, reject) => {
    const server = listen({ fetch: handleRequest, port, hostname: '127.0.0.1' }, (info) =>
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
