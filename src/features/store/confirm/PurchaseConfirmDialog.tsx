/*
 * Asks the user to confirm a purchase and answers with a boolean. The product, price, promotion
 * and wallet arrive as props from buyProduct, the reward is calculated here with
 * purchaseRewardPreview, and each currency with an amount above zero gets its own Benefit box.
 * Both buttons close the overlay with their answer, which buyProduct awaits before the purchase
 * goes on.
 */
import { Dialog } from '@base-ui/react/dialog'

import { useActivePromotion } from '#/features/campaigns'
import { getLocaleTextFromJson, useLocale, useTexts } from '#/l10n'
import { formatGroupedAmount } from '#/l10n/local-format'
import { bonusParts } from '#/models/candy-receipt'
import { useOverlay } from '#/navigation'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import starCandy from '#/ui/art/star-candy.svg'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'

import { CandyBoostBadge } from '../boost/CandyBoostBadge'
import type { PurchaseConfirmProps } from '../dialogs'
import { ProductImage } from '../products/ProductImage'
import { purchaseRewardPreview } from '../products/reward-preview'
import { Benefit } from './Benefit'

/** Shows the price, the reward and the new balances. The payment sheet only opens after the user has confirmed. */
export function PurchaseConfirmDialog({ product, price, promotion, wallet }: PurchaseConfirmProps) {
  const t = useTexts()
  const locale = useLocale()
  // The value given to close is what the awaited show call in buyProduct receives. Only true makes
  // it create a confirmation; after false, its confirm callback returns undefined.
  const { close } = useOverlay<boolean>()
  // The promotion passes through useActivePromotion first, so everything below must take the
  // event's bonus from this preview and not from the promotion prop. For 1000 star candy, 50 bonus
  // candy and a multiplier of 15 tenths, the event adds 1050 * 15 / 10 - 1050 = 525.
  const preview = purchaseRewardPreview(product, useActivePromotion(promotion))
  // The multiplier can be null although the event adds candy, for example at 2500 basis points.
  // The header then names the event without a badge.
  const { baseStarCandy, baseBonusStarCandy, promotionBonus, displayMultiplierTenths } = preview
  // The event pays out in bonus candy, so both bonuses share one box and one balance. With 50 of
  // the product's own and 525 from the event, the box shows a total of 575, and a bonus balance of
  // 20 is expected to become 595.
  const bonus = baseBonusStarCandy + promotionBonus
  const format = (amount: bigint) => formatGroupedAmount(amount, locale)
  // Some descriptions also name the bonus after a plus. It is shown below.
  const [description] = getLocaleTextFromJson(product.description).split('+')
  // The wallet comes from the query cache and may be undefined. The wallet checks below then pass
  // undefined on as the balance, and the boxes appear without balances.
  return (
    <ModalDialog className="flex max-h-[calc(100dvh---spacing(48))] w-[calc(100vw---spacing(48))] max-w-[520px] flex-col overflow-y-auto rounded-20 bg-white no-scrollbar">
      <div className="flex flex-col gap-12 px-20 pt-24">
        <header className="text-center">
          <Dialog.Title className="text-18 font-bold">{t.purchaseConfirmation}</Dialog.Title>
          {promotionBonus > 0n && (
            <p className="mt-6 flex flex-wrap items-center justify-center gap-8 text-12 font-bold text-point-900">
              {t.candyBoostDay}
              {displayMultiplierTenths !== null && <CandyBoostBadge multiplierTenths={displayMultiplierTenths} />}
            </p>
          )}
          <Dialog.Description className="mt-6 text-grey-700">{t.confirmPurchase}</Dialog.Description>
        </header>
        <div className="flex items-center gap-12 rounded-12 border border-grey-200 p-12">
          <ProductImage starCandy={product.starCandy} className="h-42 w-60 object-contain" />
          <p className="min-w-0">
            <b className="block text-16 font-semibold wrap-anywhere">{product.id}</b>
            <span className="text-12/18 text-grey-700">{description?.trim()}</span>
          </p>
        </div>
        {baseStarCandy > 0n && (
          <Benefit
            icon={starCandy}
            name={t.starCandy}
            amount={format(baseStarCandy)}
            balance={wallet && [format(wallet.star), format(wallet.star + baseStarCandy)]}
          />
        )}
        {bonus > 0n && (
          <Benefit
            icon={bonusStarCandy}
            name={t.bonusStarCandy}
            amount={promotionBonus > 0n ? `${t.total} ${format(bonus)}` : format(bonus)}
            parts={bonusParts(baseBonusStarCandy, promotionBonus)}
            balance={wallet && [format(wallet.bonus), format(wallet.bonus + bonus)]}
          />
        )}
      </div>
      <footer className="sticky bottom-0 bg-white px-20 pt-16 pb-20">
        <p className="mb-12 flex flex-wrap items-center justify-between gap-x-16 px-4">
          <span className="text-14 font-semibold">{t.paymentAmount}</span>
          <b className="text-18 font-bold tabular-nums">{price}</b>
        </p>
        <div className="flex flex-wrap-reverse gap-8">
          <button
            type="button"
            onClick={() => close(false)}
            className="press min-h-48 min-w-fit flex-1 rounded-12 text-16 font-semibold text-grey-700"
          >
            {t.cancel}
          </button>
          <button
            type="button"
            onClick={() => close(true)}
            className="press min-h-48 min-w-fit flex-2 rounded-12 bg-accessible-primary px-12 text-16 font-bold text-on-accessible-primary"
          >
            {t.purchase}
          </button>
        </div>
      </footer>
    </ModalDialog>
  )
}
