import { Hono } from 'hono'

import type { FakeServiceWorld } from '../server/fake-service'
import { banner, groupCover, lightBox, portrait, streetMap, type Drawing } from './drawing/pictures'

const drawings: Readonly<Record<string, (seed: string) => Drawing>> = {
  artist: portrait,
  avatar: portrait,
  group: groupCover,
  banner,
  reward: lightBox,
  map: streetMap,
}

/** Renders a drawing in the size of the query, cropped if its aspect ratio differs. */
function asSvg({ width, inner }: Drawing, query: URLSearchParams): string {
  const requested = (name: string) => Math.min(Number(query.get(name)), 4_000) || undefined
  const [w, h] = [requested('w'), requested('h')]
  const outputWidth = w ?? Math.round(h ? (h * width) / 400 : width)
  const outputHeight = h ?? Math.round((outputWidth * 400) / width)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${outputWidth}" height="${outputHeight}" viewBox="0 0 ${width} 400" preserveAspectRatio="xMidYMid slice">${inner}</svg>`
}

/**
 * The image CDN. It draws an image from the name of the file: `artist/58.svg` is always the same invented face.
 * `post/…` are uploaded files. For tests, `missing/…` is always 404, and `slow/…` never responds.
 */
export function routes({ database }: FakeServiceWorld): Hono {
  const service = new Hono()
  service.get('/slow/*', ({ req }) => {
    const { signal } = req.raw
    return new Promise<Response>((resolve) => {
      signal.addEventListener('abort', () => resolve(new Response(null, { status: 408 })))
    })
  })
  // Clears the HTTP cache of the browser.
  service.get('/forget', (context) => context.body(null, 200, { 'clear-site-data': '"cache"' }))
  service.get('/post/:key{.+}', async (context) => {
    const [object] = await database.rows<{ content: Buffer<ArrayBuffer>; content_type: string }>(
      'select content, content_type from fakes.objects where key = $1',
      [`post/${context.req.param('key')}`],
    )
    if (!object) return context.text('There is no such image', 404)
    return context.body(object.content, 200, { 'content-type': object.content_type })
  })
  service.get('/:kind/:file', (context) => {
    const { kind, file } = context.req.param()
    const draw = Object.hasOwn(drawings, kind) ? drawings[kind] : undefined
    if (!draw) return context.text('There is no such image', 404)
    const picture = asSvg(draw(file.replace(/\.\w+$/, '')), new URL(context.req.url).searchParams)
    return context.body(picture, 200, {
      'content-type': 'image/svg+xml',
      'cache-control': 'public, max-age=31536000, immutable',
      'cross-origin-resource-policy': 'cross-origin',
    })
  })
  return service
}
