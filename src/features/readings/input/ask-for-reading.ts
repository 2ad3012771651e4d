import { texts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import type { GoonghapModel } from '#/models/goonghap'
import { overlay, show } from '#/navigation'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { createReading, findSameReading, saveGoonghapBirthProfile, type BirthData } from './create-reading'

export interface SameReadingProps {
  readonly title: string
  readonly message: string
  readonly birth: BirthData
}

/** Resolves to true if the user wants to repeat the reading. */
const sameReadingDialog = overlay<SameReadingProps, boolean>('SameReadingDialog', () =>
  import('./SameReadingDialog').then((module) => module.SameReadingDialog),
)

/**
 * Creates a reading. Resolves to undefined if the user has left the page, or already has the same reading and does not
 * want to repeat it.
 */
export async function askForReading(
  artist: ArtistModel,
  birth: BirthData,
  isStillVisible: () => boolean,
): Promise<GoonghapModel | undefined> {
  const t = texts()
  const { exists, isPerfect } = await findSameReading(artist, birth)
  if (!isStillVisible()) return undefined
  const warnings = [
    isPerfect && { title: t.goonghapAlreadyRewarded, message: t.goonghapAlreadyRewardedExplanation },
    exists && { title: t.goonghapExists, message: t.goonghapExistsExplanation },
  ]
  for (const warning of warnings)
    if (warning && !(await show(sameReadingDialog({ ...warning, birth })))) return undefined
  SnackbarUtil.showInfoSnackbar(t.analysisStarts)
  await saveGoonghapBirthProfile(birth)
  return createReading(artist, birth)
}
