import { useRef } from 'react'

import { getLocalizedTextOrDefault, useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { Environment } from '#/platform/environment'
import { saveLoading } from '#/ui/loading/AppSaveLoadingOverlay'
import { saveCapturedImageToGallery, shareCapturedImage } from '#/ui/pictures/share/captured-image'

/** Screenshots of a reading or fortune: all of it to save, or only its head to share, which does not reveal the result. */
export function useReadingCapture(artist: ArtistModel, kind: 'goonghap' | 'fortune') {
  const t = useTexts()
  const [all, head] = [useRef<HTMLDivElement>(null), useRef<HTMLDivElement>(null)]
  const loading = { onStart: saveLoading.show, onEnd: saveLoading.hide }
  const name = getLocalizedTextOrDefault(artist.name)
  const share = () =>
    void shareCapturedImage({
      ...loading,
      boundary: head,
      title: t.wantToKnowScore(name),
      linkTitle: name,
      hashtags: t.goonghapHashtags,
      link: `${Environment.appLinkPrefix}/community/${kind}/${artist.id}`,
    })
  const save = () => void saveCapturedImageToGallery({ ...loading, boundary: all })
  return { all, head, save, share }
}
