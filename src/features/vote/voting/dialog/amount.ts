import { formatCount } from '#/l10n'

const largest = 2n ** 63n - 1n

const isDigit = (character: string) => character >= '0' && character <= '9'
/** Full-width digits too: keyboards for Korean and Japanese write them. */
const digitsOf = (text: string) => text.normalize('NFKC').replaceAll(/[^0-9]/g, '')

/** The number in the field; 0 when there is none. */
export const enteredAmount = (text: string): bigint => BigInt(digitsOf(text))

/** What the field shows after a change; undefined when the number is larger than any amount can be. */
export function formatAmountInput(text: string): string | undefined {
  const amount = enteredAmount(text)
  if (amount > largest) return undefined
  return amount === 0n ? '' : formatCount(amount)
}

/** Where the caret belongs once marks between thousands have come or gone: as many digits stand behind it as before. */
export function caretAfter(typed: string, caret: number, formatted: string): number {
  let behind = digitsOf(typed.slice(caret)).length
  let position = formatted.length
  while (behind > 0 && position > 0) if (isDigit(formatted[--position]!)) behind--
  // In front of a mark, so that the next backspace takes a digit.
  return position > 0 && !isDigit(formatted[position - 1]!) ? position - 1 : position
}

/** The most that one vote can be cast with. */
const maxPerVote = 2_147_483_647n

/** What "use all" enters. */
export const wholeBalance = (balance: bigint): string => {
  const amount = balance < maxPerVote ? balance : maxPerVote
  return amount > 0n ? formatCount(amount) : ''
}
