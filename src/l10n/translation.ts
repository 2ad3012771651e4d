import type { ko } from './ko'
import { withParticle } from './particles'

type Source = typeof ko

export type Key = keyof Source

/** What may stand in a text. It appears as it is: whoever wants a grouped number or a date formats it first. */
type Value = string | number | bigint

/** The numbers of the values that a text takes: said (`{0}`), left out (`{!0}`) or asked for one or many (`{0|vote|votes}`). */
type Slots<Text> = Text extends `${string}{${infer Slot}}${infer Rest}`
  ? (Slot extends `!${infer Hidden}` ? Hidden : Slot extends `${infer Asked}|${string}` ? Asked : Slot) | Slots<Rest>
  : never

type Values<Slot, Found extends Value[] = []> = `${Found['length']}` extends Slot
  ? Values<Slot, [...Found, Value]>
  : Found

/** The texts as screens read them: `t.save`, `t.daysAgo(3)`. */
export type Texts = {
  readonly [K in Key]: [Slots<Source[K]>] extends [never] ? string : (...values: Values<Slots<Source[K]>>) => string
}

/** The key of a text that takes no values, for tables that name texts. */
export type TextKey = { [K in Key]: Texts[K] extends string ? K : never }[Key]

type Same<A, B> = [A, B] extends [B, A] ? string : 'other placeholders than the Korean text'

type Checked<Own, Needed extends Key = never> = {
  readonly [K in Needed | keyof Own]: K extends Key
    ? K extends keyof Own
      ? Same<Slots<Own[K]>, Slots<Source[K]>>
      : string
    : 'no such key'
}

export type Translation = Readonly<Partial<Record<Key, string>>>

/** A language that has every text. */
export const translation = <const Own extends Checked<Own, Key>>(texts: Own) => texts as Readonly<Record<Key, string>>

/** A language that is not translated to the end: English stands in for what it lacks. */
export const partialTranslation = <const Own extends Checked<Own>>(texts: Own) => texts as Translation

const slots = /\{(!?)(\d)(?:\|(.*?)\|(.*?))?\}(?:(과|은|이|을|으로)\((와|는|가|를|로)\))?/g

/** Makes the texts that take values callable. */
export function asTexts(translation: Translation): Texts {
  // Without a prototype a browser keeps it as a table: filling it takes a sixth of the time, and the first screen waits.
  const texts: Record<string, unknown> = Object.create(null)
  for (const [key, text] of Object.entries(translation)) {
    texts[key] = text.includes('{')
      ? (...values: unknown[]) =>
          text.replace(slots, (_, hidden, index, one, many, afterConsonant, afterVowel) => {
            const value = hidden ? '' : String(values[Number(index)])
            if (afterVowel) return withParticle(value, afterConsonant, afterVowel)
            return one === undefined ? value : value === '1' ? one : many
          })
      : text
  }
  return texts as Texts
}
