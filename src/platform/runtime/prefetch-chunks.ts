import { isNative } from '.'

/** The files in index.html are loaded before this code runs. */
const firstFiles =
  typeof document === 'undefined'
    ? []
    : [...document.querySelectorAll<HTMLLinkElement>('link[rel=modulepreload], link[rel=stylesheet]')]

/** The files that are loaded or in flight, by URL. This file itself is loaded. */
const files = new Map<string, Promise<unknown>>(
  [import.meta.url, ...firstFiles.map(({ href }) => href)].map((url) => [url, Promise.resolve()]),
)

/** Puts the file into the browser's cache, from which `import()` loads it. */
async function fetchFile(url: string): Promise<void> {
  try {
    await (await fetch(url)).arrayBuffer()
  } catch (error) {
    files.delete(url)
    throw error
  }
}

function fetchOnce(url: string): Promise<unknown> {
  const file = files.get(url) ?? fetchFile(url)
  files.set(url, file)
  return file
}

/**
 * The build calls this before every `import()`. Many browsers remember a failed import until the page is reloaded, whereas
 * a failed `fetch` can be retried. On phones the files are part of the app.
 */
export async function prefetchChunks(names: readonly string[] = [], importer?: string): Promise<void> {
  if (!isNative()) await Promise.all(names.map((name) => fetchOnce(new URL(name, importer).href)))
}
