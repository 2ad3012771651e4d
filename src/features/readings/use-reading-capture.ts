import { useRef, useState } from 'react'

import { getLocalizedTextOrDefault, useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { Environment } from '#/platform/environment'
import { expandCards } from '#/ui/controls/CollapsibleCard'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'

/** Pictures of what is read about an artist: all of it to keep, or its head to share, which does not give it away. */
export function useReadingCapture(artist: ArtistModel, kind: 'goonghap' | 'fortune') {
  const t = useTexts()
  const [all, head] = [useRef<HTMLDivElement>(null), useRef<HTMLDivElement>(null)]
  /** What a picture is being taken of. */
  const [captured, setCaptured] = useState<'all' | 'head'>()

  const capture = (part: typeof captured) => {
    const boundary = part === 'all' ? all : head
    let foldAgain = () => {}
    return {
      boundary,
      onStart() {
        setCaptured(part)
        saveLoading.show()
        foldAgain = expandCards(boundary.current)
      },
      onEnd() {
        foldAgain()
        saveLoading.hide()
        setCaptured(undefined)
      },
    }
  }
  const name = getLocalizedTextOrDefault(artist.name)
  const share = () =>
    void shareCapturedImage({
      ...capture('head'),
      title: t.wantToKnowScore(name),
      linkTitle: name,
      hashtags: t.goonghapHashtags,
      link: `${Environment.appLinkPrefix}/community/${kind}/${artist.id}`,
    })
  const save = () => void saveCapturedImageToGallery(capture('all'))
  return { all, head, captured, save, share }
}
