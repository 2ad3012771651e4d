/** A value inside a condition that is written out: its quotes keep commas, brackets and dots from being read as signs. */
export const quoteFilterValue = (value: string): string => `"${value.replace(/["\\]/g, String.raw`\$&`)}"`

/** For `ilike`: finds a text inside another one as it was typed. A "*" stands for any sign; it cannot be sought itself. */
export const ilikePattern = (text: string): string =>
  quoteFilterValue(`%${text.replace(/[\\%_]/g, String.raw`\$&`).replaceAll('*', '_')}%`)
