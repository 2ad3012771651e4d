/*
 * Turns the translated birth hours into slots numbered from 1, and finds the emoji for a slot
 * number.
 */
import type { Texts } from '#/l10n'

interface BirthSlot {
  /** "1" to "12". */
  readonly value: string
  readonly name: string
  readonly range: string
  readonly animal: string
}

/** The two-hour slots of Korean astrology. Each text is "name|range|animal". */
export const birthSlots = (t: Texts): readonly BirthSlot[] =>
  [
    t.hourOfRat,
    t.hourOfOx,
    t.hourOfTiger,
    t.hourOfRabbit,
    t.hourOfDragon,
    t.hourOfSnake,
    t.hourOfHorse,
    t.hourOfSheep,
    t.hourOfMonkey,
    t.hourOfRooster,
    t.hourOfDog,
    t.hourOfBoar,
  ].map((text, index) => {
    // A text with missing parts gives empty strings instead of undefined.
    const [name = '', range = '', animal = ''] = text.split('|')
    return { value: String(index + 1), name, range, animal }
  })

/**
 * Has to keep the order of `birthSlots`, because the position is the only link: slot "3" reads
 * index 2, the tiger.
 */
const animals = ['🐀', '🐂', '🐅', '🐇', '🐉', '🐍', '🐎', '🐑', '🐒', '🐓', '🐕', '🐖']

export const zodiacEmojiForSlot = (slot: string): string => animals[Number(slot) - 1] ?? ''
