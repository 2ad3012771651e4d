const MAX_TEXT_LENGTH = 300

/** Patterns of private data in error messages, and their replacements. */
const secrets: readonly (readonly [RegExp, string])[] = [
  // Query strings, which may contain what the user has typed.
  [/(https?:[^\s?]+)\?\S+/g, '$1'],
  // Long words with digits: tokens, keys and receipts.
  [/\b(?=[\w.+=-]*\d)[\w.+=-]{24,}/g, '…'],
  // Dates, which may be birthdays.
  [/\b\d{4}-\d\d-\d\d\b/g, '…'],
  // An invalid value, quoted at the end of the message.
  [/([:,] )(\.\.\.)?".*"/gs, '$1…'],
]

/** Removes the user's data from an error message. */
export function withoutPrivateTexts(text: string): string {
  // Browsers quote invalid JSON in different ways, so the whole message goes. "JSON object" is the backend's message
  // about a missing row, which contains no data.
  if (/\bJSON\b(?! object)/.test(text)) return 'Unreadable JSON'
  return secrets.reduce((rest, [secret, left]) => rest.replace(secret, left), text).slice(0, MAX_TEXT_LENGTH)
}

/** Removes the query and the hash from a URL. They may contain what the user has typed, or codes for signing in. */
export const withoutQuery = (url: string): string => url.replace(/[?#].*/s, '')
