import { useRef, useState } from 'react'

import { getLocaleTextFromJson } from '#/l10n'
import type { VoteModel } from '#/models/vote'
import { Environment } from '#/platform/environment'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'

import { isForGoals } from './open-vote'

/**
 * Keeps or passes on something about a vote as a picture, under the vote's title unless told otherwise. While it is taken,
 * nothing can be touched and the boundary shows only what belongs on it.
 */
export function useVotePicture(vote: VoteModel, { title }: { readonly title?: string } = {}) {
  const boundary = useRef<HTMLDivElement>(null)
  const [isCapturing, setCapturing] = useState(false)
  const take = (isRunning: boolean) => {
    setCapturing(isRunning)
    if (isRunning) saveLoading.show()
    else saveLoading.hide()
  }
  const capture = { boundary, onStart: () => take(true), onEnd: () => take(false) }

  const save = () => void saveCapturedImageToGallery(capture)
  const share = () => {
    const name = getLocaleTextFromJson(vote.title)
    void shareCapturedImage({
      ...capture,
      title: title ?? name,
      hashtags: `#Quorvi #Vote #QuorviApp #${name.replaceAll(' ', '')}`,
      link: `${Environment.appLinkPrefix}/vote/detail/${vote.id}${isForGoals(vote) ? '?type=achieve' : ''}`,
    })
  }
  return { boundary, isCapturing, save, share }
}
