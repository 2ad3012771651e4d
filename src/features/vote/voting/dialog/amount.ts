import { formatCount } from '#/l10n'

const MAX_INPUT = 2n ** 63n - 1n

const isDigit = (character: string) => character >= '0' && character <= '9'
/** Accepts full-width digits too, which Korean and Japanese keyboards produce. */
const digitsOf = (text: string) => text.normalize('NFKC').replaceAll(/[^0-9]/g, '')

/** Returns 0 for an empty field. */
export const enteredAmount = (text: string): bigint => BigInt(digitsOf(text))

/** Adds thousands separators. Returns undefined if the number exceeds 64 bits: the field then keeps its value. */
export function formatAmountInput(text: string): string | undefined {
  const amount = enteredAmount(text)
  if (amount > MAX_INPUT) return undefined
  return amount === 0n ? '' : formatCount(amount)
}

/** Returns the caret position after formatting: the number of digits behind the caret stays the same. */
export function caretAfter(typed: string, caret: number, formatted: string): number {
  let behind = digitsOf(typed.slice(caret)).length
  let position = formatted.length
  while (behind > 0 && position > 0) if (isDigit(formatted[--position]!)) behind--
  // Before a separator, so that the next backspace deletes a digit.
  return position > 0 && !isDigit(formatted[position - 1]!) ? position - 1 : position
}

/** The server's limit: a 32-bit integer. */
const MAX_PER_VOTE = 2_147_483_647n

/** The amount for "use all". */
export const maxAmount = (balance: bigint): string => {
  const amount = balance < MAX_PER_VOTE ? balance : MAX_PER_VOTE
  return amount > 0n ? formatCount(amount) : ''
}
