/*
 * Serves a playlist and a video from the folder next to this module, whole or as the requested
 * byte range.
 */
import { readFile } from 'node:fs/promises'

import { Hono } from 'hono'

const folder = new URL('films/', import.meta.url)
const types: Readonly<Record<string, string>> = {
  'master.m3u8': 'application/vnd.apple.mpegurl',
  'film.mp4': 'video/mp4',
}

/** The video host of our short film ads. It has one film of 15 seconds, and supports range requests. */
export function routes(): Hono {
  const service = new Hono()
  service.get('/:file', async (context) => {
    const name = context.req.param('file')
    // Only the two listed names reach the file system. `hasOwn` keeps inherited names such as
    // "constructor" out.
    const type = Object.hasOwn(types, name) ? types[name]! : undefined
    if (!type) return context.text('There is no such film', 404)
    const film = await readFile(new URL(name, folder))
    const headers = { 'content-type': type, 'accept-ranges': 'bytes' }
    const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(context.req.header('range') ?? '') ?? []
    if (from === undefined) return context.body(film, 200, headers)
    // The end is inclusive in the header but exclusive in `subarray`: "bytes=0-99" takes 0 to 100,
    // which is 100 bytes. Without an end, the rest follows.
    const part = film.subarray(Number(from), to ? Number(to) + 1 : undefined)
    const range = `bytes ${from}-${Number(from) + part.length - 1}/${film.length}`
    return context.body(part, 206, { ...headers, 'content-range': range })
  })
  return service
}
