/*
 * Lists the user's readings page by page and leads to a new or an existing one. Signed-out users
 * and users without readings see an invitation in place of the list. The provider built from user
 * and artist feeds the infinite query, and the same provider is refetched when the user comes back
 * to this page. Tapping a row opens either its countdown or its result, depending on how far the
 * reading and the user's wait have got.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { Heart, Lock, LogIn, type LucideIcon } from 'lucide-react'

import { refetchAllPages } from '#/backend/pagination'
import { useUserId } from '#/backend/session'
import { showRequireLoginDialog } from '#/features/account'
import { communityStateInfoProvider } from '#/features/community'
import { useTexts } from '#/l10n'
import type { GoonghapModel } from '#/models/goonghap'
import {
  goonghapArtistSelectPage,
  goonghapLoadingPage,
  goonghapResultPage,
  pushCommunityPage,
  useOnReturn,
} from '#/navigation'
import reading from '#/ui/art/reading.svg'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { PlusIcon } from '#/ui/icons'
import { PagedList } from '#/ui/lists/PagedList'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { FortuneDivider } from '../FortuneDivider'
import { startReading } from '../input/start-reading'
import { GoonghapCard } from '../pair/GoonghapCard'
import { GoonghapScoreWidget } from '../pair/GoonghapScore'
import { goonghapListProvider } from './goonghap-list'
import { ListHeader } from './ListHeader'

/** Starts a reading with the artist of the current community. Elsewhere the user chooses an artist first. */
function openNewReading(listedArtist: number | null): void {
  // Read at the moment of the tap, so the page need not subscribe to the community state. With
  // artist 7 listed and 7 current, the form opens directly. With 7 listed and 9 current, the user
  // has to choose. A list of all artists passes null, which falls back to the current artist's own
  // id and so matches.
  const { currentArtist } = communityStateInfoProvider.getState()
  // After a deep link to another artist's readings, `currentArtist` may still be the previous one.
  if (currentArtist && (listedArtist ?? currentArtist.id) === currentArtist.id) startReading(currentArtist)
  else pushCommunityPage(goonghapArtistSelectPage())
}

/** Skips the loading page if the user has already waited there to the end (`isAds`). */
function openReading(goonghap: GoonghapModel): void {
  // Both conditions are needed: a reading that is still pending goes to the loading page even if
  // the user has waited before, and a finished one goes there too until the wait is stored.
  const page = goonghap.status !== 'pending' && goonghap.isAds ? goonghapResultPage : goonghapLoadingPage
  pushCommunityPage(page({ goonghap }))
}

/** The user's readings with one artist, or with all. */
export function GoonghapListPage({ artistId = null }: { artistId?: number | null }) {
  const t = useTexts()
  const userId = useUserId()
  const startNewReading = () => openNewReading(artistId)
  // User and artist are part of the query key, so switching either loads a separate list.
  const provider = goonghapListProvider(userId, artistId)
  // Hooks must run in the same order on each render, so this stands above the early return for
  // signed-out users. For them the provider yields an empty page without a request.
  const query = useInfiniteQuery(provider)
  // A reading can be finished, fail or be added while another page is on top.
  useOnReturn(() => refetchAllPages(provider))
  if (userId === null) {
    return (
      <Invitation icon={Lock} title={t.loginRequired} message={t.logInForGoonghap}>
        <QuorviActionButton label={t.logIn} icon={<LogIn />} onPressed={() => void showRequireLoginDialog()} />
      </Invitation>
    )
  }
  // Undefined while the first page loads, so the list with its skeleton appears then, not the
  // invitation. An empty page does not count as the end as long as more pages follow.
  const isEmpty = query.data?.pages.every((page) => page.length === 0) && !query.hasNextPage
  if (isEmpty) {
    return (
      <Invitation icon={Heart} title={t.noGoonghap} message={t.createFirstGoonghap}>
        <QuorviActionButton label={t.viewNewGoonghap} icon={<PlusIcon />} onPressed={startNewReading} />
      </Invitation>
    )
  }
  // Found by object identity in the loaded rows. It moves on when another page arrives, and the
  // former last row then gets its divider.
  const last = query.data?.pages.flat().at(-1)
  return (
    <PagedList
      query={query}
      keyOf={({ id }) => id}
      header={<ListHeader onNew={startNewReading} />}
      skeleton={<ReadingsSkeleton />}
    >
      {(goonghap) => (
        <div className="px-16 pb-24">
          <button type="button" onClick={() => openReading(goonghap)} className="press grid w-full gap-8 text-left">
            <GoonghapCard {...goonghap} />
            <GoonghapScoreWidget goonghap={goonghap} />
          </button>
          {goonghap !== last && <FortuneDivider className="mb-0 bg-primary" />}
        </div>
      )}
    </PagedList>
  )
}

/**
 * The heights repeat the minimum heights of the card (144) and the score (72), so that the list
 * moves little when the rows arrive.
 */
const ReadingsSkeleton = () => (
  <RowsSkeleton count={3}>
    <ShimmerLoading className="h-144 rounded-20" />
    <ShimmerLoading className="mt-8 mb-52 h-72 rounded-20" />
  </RowsSkeleton>
)

/**
 * `icon` is the badge on the picture, and `children` holds the button that resolves the situation.
 */
interface InvitationProps {
  readonly icon: LucideIcon
  readonly title: string
  readonly message: string
  readonly children: React.ReactNode
}

/** Shown instead of the list: asks the user to sign in, or to start a first reading. */
const Invitation = ({ icon: Icon, title, message, children }: InvitationProps) => (
  <div className="flex h-full flex-col items-center justify-center p-24 text-center">
    <span className="relative">
      <img src={reading} alt="" className="w-200" />
      <span className="absolute right-20 bottom-0 grid size-40 place-items-center rounded-full bg-white text-primary shadow-card">
        <Icon aria-hidden className="size-20" />
      </span>
    </span>
    <h2 className="mt-24 text-18 font-bold">{title}</h2>
    <p className="mt-8 mb-24 text-grey-700">{message}</p>
    {children}
  </div>
)
