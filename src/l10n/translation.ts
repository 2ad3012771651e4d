import type { ko } from './ko'
import { withParticle } from './particles'

type Source = typeof ko

export type Key = keyof Source

/** A value for a placeholder. It is inserted unchanged, so format numbers and dates first. */
type Value = string | number | bigint

/** The indexes of all placeholders in a text: shown (`{0}`), hidden (`{!0}`) or selecting a plural form (`{0|vote|votes}`). */
type Slots<Text> = Text extends `${string}{${infer Slot}}${infer Rest}`
  ? (Slot extends `!${infer Hidden}` ? Hidden : Slot extends `${infer Index}|${string}` ? Index : Slot) | Slots<Rest>
  : never

type Values<Slot, Found extends Value[] = []> = `${Found['length']}` extends Slot
  ? Values<Slot, [...Found, Value]>
  : Found

/** The texts as screens use them: `t.save`, `t.daysAgo(3)`. */
export type Texts = {
  readonly [K in Key]: [Slots<Source[K]>] extends [never] ? string : (...values: Values<Slots<Source[K]>>) => string
}

/** The key of a text without placeholders, for tables that refer to texts. */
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

/** For a language that has all texts. */
export const translation = <const Own extends Checked<Own, Key>>(texts: Own) => texts as Readonly<Record<Key, string>>

/** For a language or region that has only some texts. `texts.ts` says where the others come from. */
export const partialTranslation = <const Own extends Checked<Own>>(texts: Own) => texts as Translation

const slots = /\{(!?)(\d)(?:\|(.*?)\|(.*?))?\}(?:(과|은|이|을|으로)\((와|는|가|를|로)\))?/g

/** Turns texts with placeholders into functions. */
export function asTexts(translation: Translation): Texts {
  // Browsers fill an object without a prototype six times as fast, and the first screen waits for this.
  const texts: Record<string, unknown> = Object.create(null)
  for (const [key, text] of Object.entries(translation)) {
    texts[key] = text.includes('{')
      ? (...values: unknown[]) =>
          text.replace(slots, (_, isHidden, index, one, many, afterConsonant, afterVowel) => {
            const value = isHidden ? '' : String(values[Number(index)])
            if (afterVowel) return withParticle(value, afterConsonant, afterVowel)
            return one === undefined ? value : value === '1' ? one : many
          })
      : text
  }
  return texts as Texts
}
