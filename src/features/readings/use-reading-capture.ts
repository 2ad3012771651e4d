import { useRef, useState } from 'react'

import { getLocalizedTextOrDefault, useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { Environment } from '#/platform/environment'
import { expandCards } from '#/ui/controls/CollapsibleCard'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'

/** Screenshots of a reading or fortune: all of it to save, or only its head to share, which does not reveal the result. */
export function useReadingCapture(artist: ArtistModel, kind: 'goonghap' | 'fortune') {
  const t = useTexts()
  const [all, head] = [useRef<HTMLDivElement>(null), useRef<HTMLDivElement>(null)]
  /** Set while a screenshot is taken. */
  const [captured, setCaptured] = useState<'all' | 'head'>()

  const capture = (part: typeof captured) => {
    const boundary = part === 'all' ? all : head
    let restoreCards = () => {}
    return {
      boundary,
      onStart() {
        setCaptured(part)
        saveLoading.show()
        restoreCards = expandCards(boundary.current)
      },
      onEnd() {
        restoreCards()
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
