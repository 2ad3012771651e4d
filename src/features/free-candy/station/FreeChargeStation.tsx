/*
 * Renders the station page from two lists of offers, which networks.ts filters and ranks for this
 * device. A tap on a tile goes to openMissions or watchAd, and these start the guarded show.
 * Progress comes back through the shared loading state, which each tile reads for itself, so the
 * page passes no loading flags down. Pulling the page refreshes the balances.
 */
import { useEffect, type ReactNode } from 'react'

import { useUserId } from '#/backend/session'
import { refreshBalancesOrNotify } from '#/features/wallet'
import { StorePointInfo } from '#/features/wallet/panel/StorePointInfo'
import { candyRewardReceiptDialog } from '#/features/wallet/receipt'
import { useTexts } from '#/l10n'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import cottonCandy from '#/ui/art/cotton-candy.svg'
import { QuorviSectionHeader } from '#/ui/controls/SectionHeader'
import { StoreListTile } from '#/ui/controls/StoreListTile'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'

import { adShortformFullscreenPage } from '../shortform/show-shortform-ad'
import { adLoadingStateProvider, adLoadingDialog } from '../watching/guarded-show'
import { adOffers, missionOffers, type Network, type Offer } from './networks'
import { openMissions, CANDY_PER_AD, watchAd } from './take-offer'

/** Preloaded, so that they open at once after a tap. */
const preloaded = [adLoadingDialog, adShortformFullscreenPage, candyRewardReceiptDialog]

/** Lists the sources of free candy: missions grant bonus star candy, ads grant cotton candy. */
export function FreeChargeStation() {
  const t = useTexts()
  // Hides only the balance. The offers are also listed for a signed-out user.
  const isSignedIn = useUserId() !== null
  // The empty dependency list ties preloading to the mounting of the page, not to each render.
  useEffect(() => {
    for (const { preload } of preloaded) void preload()
  }, [])
  // Both lists are computed anew on each render. A network occurs once in a list, so its name can
  // serve as the key. A list without offers still shows its heading.
  return (
    <PullToRefresh onRefresh={refreshBalancesOrNotify}>
      <div className="flex flex-col gap-24 px-16 pt-16 pb-64">
        {isSignedIn && <StorePointInfo />}
        <Offers title={t.bonusCandyFromMissions}>
          {missionOffers().map((offer) => (
            <OfferTile
              key={offer.network}
              offer={offer}
              icon={bonusStarCandy}
              reward={t.bonusCandyEarned(t.unlimitedRewards)}
              action={t.mission}
              onPressed={() => openMissions(offer)}
            />
          ))}
        </Offers>
        <Offers title={t.cottonCandyFromAds}>
          {adOffers().map((offer) => (
            <OfferTile
              key={offer.network}
              offer={offer}
              icon={cottonCandy}
              reward={t.cottonCandyEarned(CANDY_PER_AD)}
              action={t.watch}
              onPressed={() => watchAd(offer)}
            />
          ))}
        </Offers>
      </div>
    </PullToRefresh>
  )
}

const Offers = ({ title, children }: { title: string; children: ReactNode }) => (
  <section>
    <QuorviSectionHeader title={title} />
    <ul className="mt-12 flex flex-col gap-8">{children}</ul>
  </section>
)

/**
 * Serves both kinds of offer. The tile knows nothing of ads or missions: the differences arrive as
 * texts, an icon and a callback.
 */
interface OfferTileProps {
  readonly offer: Offer<Network>
  readonly icon: string
  readonly reward: string
  readonly action: string
  readonly onPressed: () => void
}

/**
 * The title joins the translated region and the rank: a globalPick offer with rank 2 shows the
 * text for globalPick followed by "#2". Analytics uses categoryOf instead, whose region names do
 * not change with the user's language.
 */
function OfferTile({ offer, icon, reward, action, onPressed }: OfferTileProps) {
  const t = useTexts()
  // The loading state names one network at a time, so at most one tile of the page shows progress.
  const isLoading = adLoadingStateProvider(({ network }) => network === offer.network)
  return (
    <StoreListTile
      leading={<img src={icon} alt="" className="size-48 shrink-0" />}
      leadingWidth={48}
      title={`${t[offer.pick]} #${offer.rank}`}
      subtitle={<p className="text-12/18 font-medium text-grey-700">{reward}</p>}
      actionLabel={action}
      allLabels={[action]}
      onPressed={onPressed}
      isLoading={isLoading}
      loadingLabel={t.inProgress}
      className="min-h-88 rounded-12 px-16 py-12 inset-ring-1 inset-ring-grey-200"
    />
  )
}
