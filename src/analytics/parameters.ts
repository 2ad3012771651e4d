import { logger } from '#/core/logger'

export type Texts = Readonly<Record<string, string | null | undefined>>
export type Numbers = Readonly<Record<string, number | null | undefined>>

const MAX_NAME_LENGTH = 40
const MAX_TEXT_LENGTH = 100

function truncate(text: string, length: number): string {
  if (text.length > length) logger.warning(`Truncated for analytics: "${text}"`)
  return text.slice(0, length)
}

export const eventName = (name: string): string => truncate(name, MAX_NAME_LENGTH)

/** Truncates the text. A missing one becomes "undefined". */
export const textValue = (text: string | null | undefined): string =>
  text?.trim() ? truncate(text, MAX_TEXT_LENGTH) : 'undefined'

/** A missing number is omitted: with a text in its place the column could no longer be added up. */
export function eventParameters(texts: Texts, numbers: Numbers = {}): Record<string, string | number> {
  const definedNumbers = Object.entries(numbers).filter(
    (entry): entry is [string, number] => typeof entry[1] === 'number',
  )
  const entries = [...Object.entries(texts).map(([name, text]) => [name, textValue(text)] as const), ...definedNumbers]
  return Object.fromEntries(entries.map(([name, value]) => [eventName(name), value]))
}
