/*
 * Shows the popups one at a time in a modal dialog. The state holds the popups not yet closed and
 * a position among them, from which each render derives the current one. Closing or hiding removes
 * the current popup, and the overlay closes with the last one. The arrows only move the position,
 * in a circle.
 */
import { ChevronLeft, ChevronRight, type LucideIcon } from 'lucide-react'
import { useState } from 'react'

import { logger } from '#/core/logger'
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { Popup } from '#/models/popup'
import { useOverlay } from '#/navigation'
import { selectionClick } from '#/platform/haptics'
import wordmark from '#/ui/art/logo-wordmark.svg'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { QuorviCachedNetworkImage } from '#/ui/pictures/QuorviCachedNetworkImage'

import { hideFor7Days } from './popups'

/**
 * Needs at least one popup, because the first render already reads the title of the current one.
 * showPopups returns early for an empty list.
 */
export function PopupCarousel({ popups }: { popups: readonly Popup[] }) {
  const t = useTexts()
  const { close } = useOverlay()
  // The prop is only the initial value. From then on popups leave this list and none are added.
  const [remaining, setRemaining] = useState(popups)
  const [index, setIndex] = useState(0)
  const popup = remaining[index % remaining.length]!
  const title = getLocaleTextFromJson(popup.title)

  const closePopup = () => {
    // The last popup stays in the list while the overlay closes, so there is still one to render.
    if (remaining.length === 1) return close()
    setRemaining(remaining.filter((other) => other !== popup))
    // The next popup moves into the freed position, so the index stays the same except at the end.
    // With three popups, closing index 1 gives 1 % 2 = 1, the former third, and closing index 2
    // gives 2 % 2 = 0, the first.
    setIndex(index % (remaining.length - 1))
  }
  // The popup closes only after the date has been stored. If that fails, it stays open and the
  // error is logged.
  const hide = () =>
    hideFor7Days(popup).then(closePopup, (error: unknown) => logger.error('Hiding the popup failed', error))
  const turnBy = (by: number) => {
    // The length is added because % keeps the sign in JavaScript. Going back from index 0 of 3
    // gives (0 - 1 + 3) % 3 = 2, where -1 % 3 would give -1.
    setIndex((index + by + remaining.length) % remaining.length)
    // The page has turned by now, so a failure of the haptics is only logged.
    selectionClick().catch((error: unknown) => logger.warning('Haptic feedback failed', error))
  }
  // Undefined for a single popup, which disables both arrows.
  const turn = remaining.length > 1 ? turnBy : undefined

  return (
    <ModalDialog label={title} onDismiss={closePopup} className="size-full">
      <div className="relative mx-auto grid size-full max-w-[600px] place-items-center">
        <section
          aria-live="polite"
          className="flex max-h-[min(85dvh,25lh)] w-[90%] max-w-400 flex-col overflow-hidden rounded-20 bg-white"
        >
          <div key={popup.id} ref={scrollByKeys} className="min-h-0 animate-appear overflow-y-auto">
            <PopupImage url={getLocaleTextFromJson(popup.image)} />
            {/* The side padding keeps the text clear of the arrows. */}
            <div className="px-30 pt-20 pb-8 wrap-anywhere">
              <h2 className="text-center text-18/26 font-bold">{title}</h2>
              <p className="mt-12 text-14/22 whitespace-pre-line">{getLocaleTextFromJson(popup.content)}</p>
            </div>
          </div>
          {/* If the buttons do not fit into one row, the second one is above the first. */}
          <div className="flex shrink-0 flex-wrap-reverse gap-8 p-16 text-14">
            {/* Without a key, so that `ignoreStrayTaps` lets quick taps close several popups. */}
            <QuorviActionButton variant="secondary" label={t.close} onPressed={closePopup} className="flex-[1_1_9ch]" />
            {/* With a key, so that a double tap hides only the popup that the user has seen. */}
            <QuorviActionButton
              key={popup.id}
              label={t.hideFor7Days}
              onPressed={() => void hide()}
              className="flex-[2_1_18ch]"
            />
          </div>
        </section>
        <Arrow icon={ChevronLeft} label={t.previous} place="left-4" onTap={turn && (() => turn(-1))} />
        <Arrow icon={ChevronRight} label={t.next} place="right-4" onTap={turn && (() => turn(1))} />
      </div>
    </ModalDialog>
  )
}

/**
 * An empty url shows the wordmark in a box of the same proportions, so the card keeps its layout.
 */
const PopupImage = ({ url }: { url: string }) =>
  url ? (
    <QuorviCachedNetworkImage url={url} fit="cover" className="aspect-video w-full shrink-0" />
  ) : (
    <span className="grid aspect-video w-full shrink-0 place-items-center bg-secondary">
      <img src={wordmark} alt="Quorvi" className="h-44" />
    </span>
  )

interface ArrowProps {
  readonly icon: LucideIcon
  readonly label: string
  /**
   * The Tailwind class that places the arrow at its side.
   */
  readonly place: string
  readonly onTap: (() => void) | undefined
}

const Arrow = ({ icon: Icon, label, place, onTap }: ArrowProps) => (
  <button
    type="button"
    aria-label={label}
    disabled={!onTap}
    onClick={onTap}
    className={`group press absolute top-1/2 grid size-48 -translate-y-1/2 place-items-center ${place}`}
  >
    <span className="grid size-40 place-items-center rounded-full bg-white text-grey-900 shadow-card group-disabled:bg-grey-400 group-disabled:text-grey-200">
      <Icon className="size-24" />
    </span>
  </button>
)
