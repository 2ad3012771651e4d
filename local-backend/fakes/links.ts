/*
 * Shortens URLs: a POST stores the long URL under a random name, and the two GET routes look it
 * up, one as JSON and one as a redirect. They share one map in the closure of `routes`.
 */
import { randomBytes } from 'node:crypto'

import { Hono } from 'hono'

import type { FakeServiceWorld } from '../server/fake-service'

/**
 * Returns the normalized URL, or undefined for other protocols, relative paths and values that are
 * not strings.
 */
function parseHttpUrl(text: unknown): string | undefined {
  const url = typeof text === 'string' && URL.canParse(text) ? new URL(text) : undefined
  return url && /^https?:$/.test(url.protocol) ? url.href : undefined
}

interface LinkRequest {
  readonly branch_key?: unknown
  readonly data?: { readonly title?: unknown; readonly $desktop_url?: unknown }
}

/** The short link service. Links are kept in memory, so they end with their world. */
export function routes(world: FakeServiceWorld): Hono {
  const longLinks = new Map<string, string>()
  const service = new Hono()
  service.post('/v1/url', async (context) => {
    // A body that is not JSON becomes null, so it gets the 400 response for a missing key instead
    // of an exception.
    const request = (await context.req.json().catch(() => null)) as LinkRequest | null
    const long = parseHttpUrl(request?.data?.$desktop_url)
    if (!request?.branch_key) return context.json({ error: { message: 'branch_key is missing' } }, 400)
    if (!long) return context.json({ error: { message: '$desktop_url must be an HTTP URL' } }, 400)
    const name = randomBytes(6).toString('base64url')
    longLinks.set(name, long)
    return context.json({ url: `${world.baseUrl(context.req.raw)}/fakes/links/${name}` })
  })
  service.get('/v1/url', (context) => {
    // Only the last path segment counts, so the host of the short URL does not matter.
    const long = longLinks.get(context.req.query('url')?.split('/').at(-1) ?? '')
    if (!context.req.query('branch_key') || !long) return context.json({ error: { message: 'Not found' } }, 404)
    return context.json({ type: 0, data: { $desktop_url: long } })
  })
  service.get('/:name', (context) => {
    const long = longLinks.get(context.req.param('name'))
    return long ? context.redirect(long) : context.text('There is no such link', 404)
  })
  return service
}
