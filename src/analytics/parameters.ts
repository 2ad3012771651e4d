import { logger } from '#/core/logger'

export type Texts = Readonly<Record<string, string | null | undefined>>
export type Numbers = Readonly<Record<string, number | null | undefined>>

const maxNameLength = 40
const maxTextLength = 100

function cut(text: string, length: number): string {
  if (text.length > length) logger.warning(`Too long for the reports: "${text}"`)
  return text.slice(0, length)
}

export const eventName = (name: string): string => cut(name, maxNameLength)

/** A text as the reports take it: one that is missing says so. */
export const textValue = (text: string | null | undefined): string =>
  text?.trim() ? cut(text, maxTextLength) : 'undefined'

/** What an event says. A missing number is left out: a word in its place would spoil the column for all numbers. */
export function eventParameters(texts: Texts, numbers: Numbers = {}): Record<string, string | number> {
  const known = Object.entries(numbers).filter((entry): entry is [string, number] => typeof entry[1] === 'number')
  const entries = [...Object.entries(texts).map(([name, text]) => [name, textValue(text)] as const), ...known]
  return Object.fromEntries(entries.map(([name, value]) => [eventName(name), value]))
}
