/** The address that a text is, if it is one. `URL.canParse` is younger than the oldest web views. */
export function parseAddress(text: string): URL | undefined {
  try {
    return new URL(text)
  } catch {
    return undefined
  }
}
