import { Fragment } from 'react'

/** In characters. Browsers need quadratic time to break a long run of Korean text into lines. */
const MAX_PIECE = 1_000

const endlessAccents = /([\p{M}\p{Emoji_Modifier}]{20})[\p{M}\p{Emoji_Modifier}]+/gu

/**
 * Characters that are rendered as one must not be separated: flags, emoji with modifiers, letters with diacritics,
 * stacked consonants (Bengali, Burmese) and decomposed Korean syllables. `Intl.Segmenter` separates Burmese stacks.
 */
const joiner = String.raw`[\u200d\u094d\u09cd\u0acd\u0b4d\u0c4d\u0d4d\u1039\u17d2]`
const mark = String.raw`[\p{M}\p{Emoji_Modifier}\u0e33\u0eb3\u1160-\u11ff\u{e0020}-\u{e007f}]`
const grapheme = String.raw`(?:\p{RI}{2}|.(?:${joiner}{1,2}.|${mark}){0,30})`
const graphemes = new RegExp(`${grapheme}{1,${MAX_PIECE}}`, 'gsu')

/** Splits a long text after spaces, or between graphemes if there are none. */
export function splitText(text: string): readonly string[] {
  if (text.length <= MAX_PIECE) return [text]
  const pieces: string[] = []
  for (let start = 0; start < text.length; start += pieces.at(-1)!.length) {
    graphemes.lastIndex = start
    const piece = graphemes.exec(text)![0]
    const isLast = start + piece.length === text.length
    const space = Math.max(piece.lastIndexOf(' '), piece.lastIndexOf('\n'))
    pieces.push(isLast || space < 0 ? piece : piece.slice(0, space + 1))
  }
  return pieces
}

/**
 * Use this for long texts by other users. Rendered directly, a long paragraph, an endless word or thousands of accents on
 * one letter would freeze the app of every reader for seconds.
 */
export function LongText({ text }: { text: string }) {
  const pieces = splitText(text.replace(endlessAccents, '$1'))
  if (pieces.length === 1) return pieces[0]
  return pieces.map((piece, index) => (
    <Fragment key={index}>
      <span>{piece}</span>
      {!/\s$/.test(piece) && <wbr />}
    </Fragment>
  ))
}
