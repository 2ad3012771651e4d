import { useRef, useState } from 'react'

import { getLocaleTextFromJson, texts } from '#/l10n'
import type { VoteModel } from '#/models/vote'
import { Environment } from '#/platform/environment'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'

import { isAchieveVote } from './open-vote'

/** Loaded on demand: most visits to the home save no image. */
const withCamera = (take: (camera: typeof import('#/ui/pictures/share/captured-image')) => Promise<boolean>) =>
  import('#/ui/pictures/share/captured-image')
    .then(take)
    .catch(() => SnackbarUtil.showErrorSnackbar(texts().captureFailed))

/** Saves or shares a part of the page as an image, by default under the vote's title. The page ignores taps while it runs. */
export function useVotePicture(vote: VoteModel, { title }: { readonly title?: string } = {}) {
  const boundary = useRef<HTMLDivElement>(null)
  const [isCapturing, setCapturing] = useState(false)
  const take = (isRunning: boolean) => {
    setCapturing(isRunning)
    if (isRunning) saveLoading.show()
    else saveLoading.hide()
  }
  const capture = { boundary, onStart: () => take(true), onEnd: () => take(false) }

  const save = () => void withCamera((camera) => camera.saveCapturedImageToGallery(capture))
  const share = () => {
    const name = getLocaleTextFromJson(vote.title)
    const picture = {
      ...capture,
      title: title ?? name,
      linkTitle: name,
      hashtags: `#Quorvi #Vote #QuorviApp #${name.replaceAll(' ', '')}`,
      link: `${Environment.appLinkPrefix}/vote/detail/${vote.id}${isAchieveVote(vote) ? '?type=achieve' : ''}`,
    }
    void withCamera((camera) => camera.shareCapturedImage(picture))
  }
  return { boundary, isCapturing, save, share }
}
