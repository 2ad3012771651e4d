/** Quotes a value for a filter written as text: commas, brackets and dots would be parsed as syntax. */
export const quoteFilterValue = (value: string): string => `"${value.replace(/["\\]/g, String.raw`\$&`)}"`

/** The `ilike` pattern for "contains". PostgREST cannot escape "*", so it matches any character. */
export const ilikePattern = (text: string): string =>
  quoteFilterValue(`%${text.replace(/[\\%_]/g, String.raw`\$&`).replaceAll('*', '_')}%`)
