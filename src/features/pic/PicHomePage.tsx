import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { refetchFailed } from '#/backend/query-client'
import { CommonBanner } from '#/features/banners'
import { OpenVoteList } from '#/features/vote'
import { useTexts } from '#/l10n'
import type { CelebModel } from '#/models/pic'
import { usePageChrome } from '#/navigation'
import { FailedView } from '#/ui/lists/FailedView'
import { LoadingView } from '#/ui/loading/LoadingView'

import { CelebDropDown } from './celebs/CelebDropDown'
import { asyncCelebListProvider } from './celebs/celebs'
import { GalleryStrip } from './galleries/GalleryStrip'

/** The first page of the picture portal. */
export function PicHomePage() {
  const t = useTexts()
  usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: true })
  const { data: celebs, isFetching, refetch } = useQuery(asyncCelebListProvider)
  const [chosen, setChosen] = useState<CelebModel>()
  if (!celebs) return isFetching ? <LoadingView /> : <FailedView onRetry={() => void refetchFailed()} />
  return (
    <OpenVoteList
      portal="pic"
      onRefresh={refetch}
      header={
        <>
          <CelebDropDown celeb={chosen ?? celebs[0]} onChoose={setChosen} />
          <CommonBanner location="pic_home" aspectRatio={16 / 9} />
          <GalleryStrip />
          <h2 className="mt-24 mb-12 px-16 text-18 font-semibold">{t.artistVote}</h2>
        </>
      }
    />
  )
}
