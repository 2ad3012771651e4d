/*
 * Maps each wallet currency to its icon and its translated name.
 */
import type { Texts } from '#/l10n'
import type { WalletCurrency } from '#/models/wallet-summary'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import cottonCandy from '#/ui/art/cotton-candy.svg'
import starCandy from '#/ui/art/star-candy.svg'

/**
 * The `Record` type makes a currency without an icon a type error.
 */
export const currencyIcons: Readonly<Record<WalletCurrency, string>> = {
  STAR_CANDY: starCandy,
  BONUS_STAR_CANDY: bonusStarCandy,
  COTTON_CANDY: cottonCandy,
}

/**
 * Takes the texts as an argument, so the name follows the caller's language.
 */
export const currencyName = (t: Texts, currency: WalletCurrency): string =>
  ({ STAR_CANDY: t.starCandy, BONUS_STAR_CANDY: t.bonusStarCandy, COTTON_CANDY: t.cottonCandy })[currency]
