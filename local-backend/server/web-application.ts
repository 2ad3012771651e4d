import { readFile } from 'node:fs/promises'
import { join, normalize } from 'node:path'
import { gzipSync } from 'node:zlib'

import { getMimeType } from 'hono/utils/mime'

import configuration from '../../config/local.json'

/** The backend's host in the built page. For each world it is replaced by the URL of that world. */
const configuredHost = new URL(configuration.supabase.url).host

interface StoredFile {
  readonly body: Uint8Array<ArrayBuffer>
  readonly headers: Record<string, string>
}

/** Serves a built web application from its folder. Reads and compresses each file only once. */
export function webApplication(folder: string) {
  const files = new Map<string, Promise<StoredFile | undefined>>()

  async function read(path: string, baseUrl: string): Promise<StoredFile | undefined> {
    const original = await readFile(join(folder, path)).catch(() => undefined)
    if (!original) return undefined
    const type = getMimeType(path) ?? 'application/octet-stream'
    const isPage = path.endsWith('.html')
    const content = isPage
      ? Buffer.from(original.toString().replaceAll(configuredHost, baseUrl.replace('http://', '')))
      : original
    // The names of these files contain a hash of their content.
    const caching = path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache'
    const headers = { 'content-type': type, 'cache-control': caching }
    if (!/javascript|css|html|json|svg/.test(type)) return { body: new Uint8Array(content), headers }
    return { body: new Uint8Array(gzipSync(content)), headers: { ...headers, 'content-encoding': 'gzip' } }
  }

  return async (request: Request, path: string, baseUrl: string): Promise<Response> => {
    // The URLs in the page are relative, so its own URL must end with a slash.
    if (path === '/app') return Response.redirect(`${baseUrl}/app/${new URL(request.url).search}`, 302)
    const inside = normalize(decodeURIComponent(path.slice('/app'.length)))
    const name = inside.endsWith('/') ? `${inside}index.html` : inside
    const key = name.endsWith('.html') ? `${baseUrl} ${name}` : name
    if (!files.has(key)) files.set(key, read(name, baseUrl))
    const file = await files.get(key)
    return file ? new Response(file.body, { headers: file.headers }) : new Response('Not found', { status: 404 })
  }
}
