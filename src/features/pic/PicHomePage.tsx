/*
 * Shows the open votes of the "pic" portal below a header with a choice of artist, a banner and a
 * strip of galleries. The list of artists is the only query the page itself waits for. Once it has
 * data, `OpenVoteList` gets the header, and `refreshHeader` as its refresh callback.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { queryClient, refetchFailedQueries } from '#/backend/query-client'
import { CommonBanner } from '#/features/banners'
import { OpenVoteList } from '#/features/vote'
import { useTexts } from '#/l10n'
import type { CelebModel } from '#/models/pic'
import { ArrowRightIcon } from '#/ui/icons'
import { FailedView } from '#/ui/lists/FailedView'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { CelebDropDown } from './celebs/CelebDropDown'
import { asyncCelebListProvider } from './celebs/celebs'
import { GalleryStrip } from './galleries/GalleryStrip'

/**
 * Query keys match by their beginning, so the gallery key also covers longer keys, whereas the
 * banner key leaves banners of other locations alone. A failed refetch does not reject here.
 */
const refreshHeader = () =>
  Promise.all(
    [['asyncCelebListProvider'], ['asyncBannerListProvider', 'pic_home'], ['asyncCelebGalleryListProvider']].map(
      (queryKey) => queryClient.refetchQueries({ queryKey }),
    ),
  )

export function PicHomePage() {
  const t = useTexts()
  const { data: celebs, isFetching } = useQuery(asyncCelebListProvider)
  // Undefined until the user chooses, and until then the first artist of the list is shown.
  const [selected, setSelected] = useState<CelebModel>()
  // Data outlives a failed refetch, so this only replaces the page before the first success.
  if (!celebs) return isFetching ? <PicHomeSkeleton /> : <FailedView onRetry={() => void refetchFailedQueries()} />
  return (
    <OpenVoteList
      portal="pic"
      onRefresh={refreshHeader}
      header={
        <>
          <CelebDropDown celeb={selected ?? celebs[0]} onChoose={setSelected} />
          <CommonBanner location="pic_home" aspectRatio={16 / 9} />
          <GalleryStrip />
          <h2 className="mt-24 mb-12 flex items-center gap-4 px-16 text-18 font-semibold">
            {t.artistVote}
            <ArrowRightIcon aria-hidden className="size-20" />
          </h2>
        </>
      }
    />
  )
}

/**
 * The negative margin cancels the padding, so that the banner's placeholder spans the full width.
 */
const PicHomeSkeleton = () => (
  <RowsSkeleton count={1} className="grid gap-16 px-16">
    <ShimmerLoading className="h-64 rounded-32" />
    <ShimmerLoading className="-mx-16 aspect-video" />
    <ShimmerLoading className="mt-8 h-24 w-1/2 rounded-6" />
    <ShimmerLoading className="h-120 rounded-16" />
  </RowsSkeleton>
)
