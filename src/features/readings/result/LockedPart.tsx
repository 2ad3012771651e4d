/*
 * Covers unpaid content and sells access to it. A tap leads through confirmation, payment and a
 * dialog that depends on the outcome. Nothing here removes the lock: `openReading` updates the
 * cached reading, and the parent stops rendering this component once `isPaid` is set.
 */
import type { ReactNode } from 'react'

import { queryClient } from '#/backend/query-client'
import { ignoreWhileRunning } from '#/core/ignore-while-running'
import { userInfoProvider } from '#/features/account'
import { openStoreOverPage } from '#/features/wallet'
import { formatCount, texts, useTexts } from '#/l10n'
import starCandy from '#/ui/art/star-candy.svg'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { showSimpleDialog } from '#/ui/dialogs'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'

import { openReading, READING_PRICE } from './open-reading'

async function unlock(id: string): Promise<void> {
  // `texts` instead of `useTexts`, because this runs after a tap and hooks work only during
  // rendering.
  const t = texts()
  const content = t.useStarCandy(formatCount(READING_PRICE))
  if (!(await showSimpleDialog({ title: t.viewGoonghapResult, content, cancel: true }))) return
  saveLoading.show()
  // `finally` takes the overlay away even if the call rejects, and before any of the dialogs below
  // opens.
  const result = await openReading(id).finally(saveLoading.hide)
  // "alreadyPaid" and "signedOut" match none of these branches and end without a dialog.
  if (result === 'success') await showBalance()
  if (result === 'error') await showSimpleDialog({ type: 'error', content: t.errorOccurred })
  // Trying again after this is possible without a second charge, because `openReading` is
  // idempotent.
  if (result === 'unknown') await showSimpleDialog({ content: t.paymentInDoubt })
  if (result !== 'insufficientBalance') return
  if (!(await showSimpleDialog({ title: t.chargingRequired, content: t.notEnoughStarCandy }))) return
  openStoreOverPage()
}

/** Shows the remaining candy, unless refreshing the balance failed. */
async function showBalance(): Promise<void> {
  // Reads the cached state without a request, as `openReading` has already asked for a new
  // balance.
  const { data, status, fetchStatus } = queryClient.getQueryState(userInfoProvider().queryKey) ?? {}
  // `openReading` stops waiting for its refetches after 8 seconds, so the balance may still be
  // loading. The old data remains in the cache during a refetch and after a failed one, and would
  // show the amount before the payment.
  if (status !== 'success' || fetchStatus !== 'idle') return
  const content = (
    <p className="flex items-center justify-center gap-8 text-24 font-bold text-primary tabular-nums">
      <img src={starCandy} alt="" className="size-36" />
      {formatCount(data?.starCandy ?? 0)}
    </p>
  )
  await showSimpleDialog({ title: texts().remainingStarCandy, contentWidget: content, ok: false })
}

/**
 * Shared by the whole module, so that a second tap is ignored until the dialogs of the first are
 * done, even if the component was mounted anew in between.
 */
const once = ignoreWhileRunning()

/** Blurs its content, which cannot be tapped, and offers to unlock it for candy. */
export function LockedPart({ id, children }: { id: string; children: ReactNode }) {
  const t = useTexts()
  // `inert` keeps taps and keyboard focus away from the blurred content. The layer that holds the
  // button reaches above this part, so it lets pointer events through, and only the price and the
  // button take them back.
  return (
    <div className="relative">
      <div inert aria-hidden className="blur-[5px]">
        {children}
      </div>
      <div className="absolute inset-0 rounded-20 bg-white/30" />
      {/* Keeps the button on screen however long the content is. On a small screen it may overlap the part above. */}
      <div className="pointer-events-none absolute inset-x-0 -top-48 bottom-0">
        <div className="h-144" />
        <div className="sticky top-24 bottom-[calc(--spacing(16)+env(safe-area-inset-bottom))] flex flex-col items-center gap-12 *:pointer-events-auto">
          <span className="relative flex items-center gap-8 rounded-full bg-white px-20 py-8 text-18 font-bold text-primary shadow-card after:absolute after:top-full after:left-1/2 after:-translate-x-1/2 after:border-x-8 after:border-t-8 after:border-x-transparent after:border-t-white">
            <img src={starCandy} alt={t.starCandy} className="size-24" />
            {formatCount(READING_PRICE)}
          </span>
          <QuorviActionButton
            label={t.checkWithStarCandy}
            onPressed={() => void once(() => unlock(id))}
            className="px-40"
          />
        </div>
      </div>
    </div>
  )
}
