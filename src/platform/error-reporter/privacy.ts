const longestText = 300

/**
 * Where errors quote what they stumbled over: long words with digits are tokens, keys and receipts, dates may be
 * birthdays, and what stands in quotes behind a colon or a comma was typed or stored by somebody.
 */
const secrets = [/\b(?=[\w.+=-]*\d)[\w.+=-]{24,}/g, /\b\d{4}-\d\d-\d\d\b/g, /(?<=[:,] )(\.\.\.)?".*"/gs]

/** What an error says, without anything that belongs to the person. */
export function withoutPrivateTexts(text: string): string {
  // Every browser quotes the text that is no JSON in its own way.
  if (/\bJSON\b/.test(text)) return 'Unreadable JSON'
  return secrets.reduce((rest, secret) => rest.replace(secret, '…'), text).slice(0, longestText)
}

/** An address without what is asked for, which may be typed, and without codes for signing in. */
export const withoutQuery = (address: string): string => address.replace(/[?#].*/s, '')
