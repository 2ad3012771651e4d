import { useRef, useState } from 'react'

import { getLocaleTextFromJson } from '#/l10n'
import type { VoteModel } from '#/models/vote'
import { Environment } from '#/platform/environment'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'

/** Keeps or passes on the result of a vote as a picture. While it is taken the page shows what belongs on it. */
export function useVotePicture(vote: VoteModel | undefined) {
  const boundary = useRef<HTMLDivElement>(null)
  const [isCapturing, setCapturing] = useState(false)
  const capture = { boundary, onStart: () => setCapturing(true), onEnd: () => setCapturing(false) }

  const save = () => void saveCapturedImageToGallery(capture)
  const share = () => {
    if (!vote) return
    const title = getLocaleTextFromJson(vote.title)
    void shareCapturedImage({
      ...capture,
      title,
      hashtags: `#Quorvi #Vote #QuorviApp #${title.replaceAll(' ', '')}`,
      link: `${Environment.appLinkPrefix}/vote/detail/${vote.id}`,
    })
  }
  return { boundary, isCapturing, save, share }
}
