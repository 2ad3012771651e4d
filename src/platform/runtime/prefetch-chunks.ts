import { isNative } from '.'

/** What the page itself names is there before any of this runs. */
const firstFiles =
  typeof document === 'undefined'
    ? []
    : [...document.querySelectorAll<HTMLLinkElement>('link[rel=modulepreload], link[rel=stylesheet]')]

/** The files that have come or are on their way, by address; this one is here. */
const files = new Map<string, Promise<unknown>>(
  [import.meta.url, ...firstFiles.map(({ href }) => href)].map((address) => [address, Promise.resolve()]),
)

/** Leaves the file in the browser's cache, from where an import takes it. */
async function fetchFile(address: string): Promise<void> {
  try {
    await (await fetch(address)).arrayBuffer()
  } catch (error) {
    files.delete(address)
    throw error
  }
}

function fetchOnce(address: string): Promise<unknown> {
  const file = files.get(address) ?? fetchFile(address)
  files.set(address, file)
  return file
}

/**
 * Comes before every `import()` of a build. Many browsers remember a failed import, and those of the files that it
 * needs, until the page is loaded anew; what is merely fetched can fail and be asked for again. On a phone the files are
 * part of the application.
 */
export async function prefetchChunks(names: readonly string[] = [], importer?: string): Promise<void> {
  if (!isNative()) await Promise.all(names.map((name) => fetchOnce(new URL(name, importer).href)))
}
