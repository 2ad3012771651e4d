const maxTextLength = 300

/** What errors quote of a person, and what stays of it. */
const secrets: readonly (readonly [RegExp, string])[] = [
  // What was asked for, which may have been typed.
  [/(https?:[^\s?]+)\?\S+/g, '$1'],
  // Long words with digits: tokens, keys and receipts.
  [/\b(?=[\w.+=-]*\d)[\w.+=-]{24,}/g, '…'],
  // Dates, which may be birthdays.
  [/\b\d{4}-\d\d-\d\d\b/g, '…'],
  // A value that could not be used stands in quotes at the end.
  [/([:,] )(\.\.\.)?".*"/gs, '$1…'],
]

/** What an error says, without anything that belongs to the person. */
export function withoutPrivateTexts(text: string): string {
  // Every browser quotes the text that is no JSON in its own way. The backend misses "a JSON object" where a row is gone.
  if (/\bJSON\b(?! object)/.test(text)) return 'Unreadable JSON'
  return secrets.reduce((rest, [secret, left]) => rest.replace(secret, left), text).slice(0, maxTextLength)
}

/** An address without what is asked for, which may be typed, and without codes for signing in. */
export const withoutQuery = (address: string): string => address.replace(/[?#].*/s, '')
