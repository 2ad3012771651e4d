/*
 * Shows an artist's fortune for a year in a full-screen dialog. The outer component loads it in
 * the user's language and covers loading and failure. The inner one lays out the header, the
 * quotation, the two tabs and the share section. It also passes the refs and actions of the
 * capture hook to the parts that need them.
 */
import { Tabs } from '@base-ui/react/tabs'
import { useQuery } from '@tanstack/react-query'

import { artistName, languageOf, useLocale, useTexts } from '#/l10n'
import type { FortuneModel } from '#/models/fortune'
import quoteClose from '#/ui/art/quote-close.svg'
import quoteOpen from '#/ui/art/quote-open.svg'
import { FullScreenDialog } from '#/ui/dialogs/FullScreenDialog'
import { FailedView } from '#/ui/lists/FailedView'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShareSection } from '#/ui/pictures/share/ShareSection'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { useReadingCapture } from '../use-reading-capture'
import { getFortuneProvider } from './fortune'
import { FortuneHeader } from './FortuneHeader'
import { MonthlyFortunes, OverallFortune } from './FortuneTexts'

export function FortunePage({ artistId, year }: { artistId: number; year: number }) {
  const t = useTexts()
  const language = languageOf(useLocale())
  // The language is part of the query's key, so switching it loads the fortune again instead of
  // showing the old text.
  const { data: fortune, isFetching, refetch } = useQuery(getFortuneProvider(artistId, year, language))
  // A loaded fortune stays visible while it is fetched again or if that fails. The skeleton and
  // the retry appear only without one.
  return (
    <FullScreenDialog label={t.myArtistFortune}>
      {fortune && <Fortune fortune={fortune} />}
      {!fortune && (isFetching ? <FortuneSkeleton /> : <FailedView onRetry={() => void refetch()} />)}
    </FullScreenDialog>
  )
}

/**
 * The blocks are indented by 16, except the square, which cancels its margin to span the full
 * width like `FortuneHeader`.
 */
const FortuneSkeleton = () => (
  <RowsSkeleton count={1} className="grid gap-16 *:mx-16">
    <ShimmerLoading className="mx-0! aspect-square" />
    <ShimmerLoading className="h-48 rounded-6" />
    <ShimmerLoading className="mt-8 h-320 rounded-12" />
  </RowsSkeleton>
)

/**
 * Mounted only once the fortune has loaded, so the capture hook has an artist from its first call.
 */
function Fortune({ fortune }: { fortune: FortuneModel }) {
  const t = useTexts()
  const { artist, overallLuck, year } = fortune
  // `all` marks the whole content and `head` only the header. Both refs must be attached for the
  // capture to find its elements.
  const { all, head, save, share } = useReadingCapture(artist, 'fortune')
  // Each label is also the tab's value and React key, so the two must differ. `as const` keeps the
  // entries as pairs, so that `Content` has the type of a component.
  const tabs = [
    [t.overallFortune, OverallFortune],
    [t.monthlyFortune, MonthlyFortunes],
  ] as const
  // The sticky strip is 120 high with a margin of -120, so it takes no space and lies over what
  // comes before it. The quotation and the tabs have a higher z-index and stay in front of it. The
  // scroll padding of 120 keeps content that is scrolled into view from ending up under the strip,
  // and `isolate` keeps these layers from mixing with those outside.
  return (
    <div className="isolate h-full scroll-pt-120 overflow-y-auto">
      <div ref={all} className="bg-white pb-safe-32">
        <FortuneHeader ref={head} name={artistName(artist.name)} image={artist.image} year={year} />
        {/* Without layers of their own, WebKit paints the fade over the quotation and the tabs. */}
        <blockquote className="relative z-2 px-56 py-24 text-center will-change-transform">
          <img src={quoteOpen} alt="" className="absolute top-16 left-16 w-24" />
          {overallLuck}
          <img src={quoteClose} alt="" className="absolute right-16 bottom-16 w-24" />
        </blockquote>
        <Tabs.Root defaultValue={t.overallFortune}>
          <Tabs.List className="relative z-2 flex border-b border-grey-200 will-change-transform">
            {tabs.map(([label]) => (
              <Tabs.Tab
                key={label}
                value={label}
                className="-mb-px min-h-48 min-w-min flex-1 border-b-2 border-transparent px-8 text-16 font-semibold text-grey-600 data-active:border-accessible-primary data-active:text-accessible-primary"
              >
                {label}
              </Tabs.Tab>
            ))}
          </Tabs.List>
          {/* Fades the cards out at the top, where the close button would cover their arrows. */}
          <div className="sticky top-0 z-1 -mt-120 h-120 bg-linear-to-t from-transparent to-white to-[--spacing(12)]" />
          {tabs.map(([label, Content]) => (
            <Tabs.Panel
              key={label}
              value={label}
              tabIndex={-1}
              className="grid gap-12 p-16 outline-none data-ending-style:hidden"
            >
              <Content fortune={fortune} />
            </Tabs.Panel>
          ))}
        </Tabs.Root>
        <ShareSection onSave={save} onShare={share} />
      </div>
    </div>
  )
}
