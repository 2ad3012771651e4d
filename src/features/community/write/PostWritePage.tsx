import { useState } from 'react'

import { useUnsentWords } from '#/features/account'
import { useTexts } from '#/l10n'
import { usePageChrome } from '#/navigation'
import { LoadingView } from '#/ui/loading/LoadingView'

import { communityStateInfoProvider } from '../community-state'
import { PostForm } from './PostForm'
import { UnsentPost } from './unsent-post'

/** Where a post is written, for a board of the artist at whom the person is. */
export function PostWritePage() {
  usePageChrome({
    showBottomNavigation: false,
    showPortal: true,
    showTopMenu: true,
    topRightMenu: 'none',
    pageTitle: useTexts().createPost,
  })
  const [artistId] = useState(() => communityStateInfoProvider.getState().currentArtist?.id ?? 0)
  const unsent = useUnsentWords(`post/${artistId}`, UnsentPost)
  return unsent ? <PostForm key={unsent.key} artistId={artistId} unsent={unsent} /> : <LoadingView />
}
