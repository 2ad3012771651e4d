import { readFile } from 'node:fs/promises'
import { join, normalize } from 'node:path'
import { gzipSync } from 'node:zlib'

import { getMimeType } from 'hono/utils/mime'

import configuration from '../../config/local.json'

/** The host that the built page names; a page of another world needs that world's own place. */
const configured = new URL(configuration.supabase.url).host

interface StoredFile {
  readonly body: Uint8Array<ArrayBuffer>
  readonly headers: Record<string, string>
}

/** A built web application out of its folder; every file is read and packed once. */
export function webApplication(folder: string) {
  const files = new Map<string, Promise<StoredFile | undefined>>()

  async function read(path: string, baseUrl: string): Promise<StoredFile | undefined> {
    const found = await readFile(join(folder, path)).catch(() => undefined)
    if (!found) return undefined
    const type = getMimeType(path) ?? 'application/octet-stream'
    const isPage = path.endsWith('.html')
    const content = isPage
      ? Buffer.from(found.toString().replaceAll(configured, baseUrl.replace('http://', '')))
      : found
    // The names of built files carry their content's hash; the page that lists them does not.
    const caching = path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache'
    const headers = { 'content-type': type, 'cache-control': caching }
    if (!/javascript|css|html|json|svg/.test(type)) return { body: new Uint8Array(content), headers }
    return { body: new Uint8Array(gzipSync(content)), headers: { ...headers, 'content-encoding': 'gzip' } }
  }

  return async (request: Request, path: string, baseUrl: string): Promise<Response> => {
    // The page's own addresses are relative, so it needs the slash.
    if (path === '/app') return Response.redirect(`${baseUrl}/app/${new URL(request.url).search}`, 302)
    const inside = normalize(decodeURIComponent(path.slice('/app'.length)))
    const name = inside.endsWith('/') ? `${inside}index.html` : inside
    const key = name.endsWith('.html') ? `${baseUrl} ${name}` : name
    if (!files.has(key)) files.set(key, read(name, baseUrl))
    const file = await files.get(key)
    return file ? new Response(file.body, { headers: file.headers }) : new Response('Not found', { status: 404 })
  }
}
