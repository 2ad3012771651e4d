import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { refetchFailed } from '#/backend/query-client'
import { CommonBanner } from '#/features/banners'
import type { CelebModel } from '#/models/pic'
import { usePageChrome } from '#/navigation'
import { FailedView } from '#/ui/lists/FailedView'
import { PullToRefresh } from '#/ui/lists/PullToRefresh'
import { LoadingView } from '#/ui/loading/LoadingView'

import { CelebDropDown } from './celebs/CelebDropDown'
import { asyncCelebListProvider } from './celebs/celebs'
import { GalleryStrip } from './galleries/GalleryStrip'

/** The first page of the picture portal. */
export function PicHomePage() {
  usePageChrome({ showBottomNavigation: true, showPortal: true, showTopMenu: true })
  const { data: celebs, isFetching, refetch } = useQuery(asyncCelebListProvider)
  const [chosen, setChosen] = useState<CelebModel>()
  if (!celebs) return isFetching ? <LoadingView /> : <FailedView onRetry={() => void refetchFailed()} />
  return (
    <PullToRefresh onRefresh={refetch}>
      <div className="pb-24">
        <CelebDropDown celeb={chosen ?? celebs[0]} onChoose={setChosen} />
        <CommonBanner location="pic_home" aspectRatio={16 / 9} />
        <GalleryStrip />
      </div>
    </PullToRefresh>
  )
}
