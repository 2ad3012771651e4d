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

/** Answers whether the person wants it all the same. */
const sameReadingDialog = overlay<SameReadingProps, boolean>('SameReadingDialog', () =>
  import('./SameReadingDialog').then((module) => module.SameReadingDialog),
)

/**
 * Asks for a reading; none when the person has left meanwhile, or has read the same before and does not want it again.
 */
export async function askForReading(
  artist: ArtistModel,
  birth: BirthData,
  isStillSeen: () => boolean,
): Promise<GoonghapModel | undefined> {
  const t = texts()
  const { exists, isPerfect } = await findSameReading(artist, birth)
  if (!isStillSeen()) return undefined
  const doubts = [
    isPerfect && { title: t.goonghapAlreadyRewarded, message: t.goonghapAlreadyRewardedExplanation },
    exists && { title: t.goonghapExists, message: t.goonghapExistsExplanation },
  ]
  for (const doubt of doubts) if (doubt && !(await show(sameReadingDialog({ ...doubt, birth })))) return undefined
  SnackbarUtil.showInfoSnackbar(t.analysisStarts)
  await saveGoonghapBirthProfile(birth)
  return createReading(artist, birth)
}
