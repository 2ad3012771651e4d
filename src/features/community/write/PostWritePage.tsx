import { useState } from 'react'

import { useFormDraft } from '#/features/account'
import { LoadingView } from '#/ui/loading/LoadingView'

import { communityStateInfoProvider } from '../community-state'
import { emptyPost, PostValues } from './post-values'
import { PostForm } from './PostForm'

/** The post is for the artist who was the current one when the page was opened. */
export function PostWritePage() {
  const [artistId] = useState(() => communityStateInfoProvider.getState().currentArtist?.id ?? 0)
  const form = useFormDraft(`post/${artistId}`, PostValues, emptyPost)
  return form.isReady ? <PostForm key={form.key} artistId={artistId} form={form} /> : <LoadingView />
}
