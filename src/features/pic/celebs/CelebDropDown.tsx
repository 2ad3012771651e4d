/*
 * Shows the selected celebrity as a button that opens the sheet for choosing another, beside a
 * button for the camera screen. It keeps no selection of its own: the choice goes to `onChoose`,
 * and the parent passes the new `celeb` back in.
 */
import { useTexts } from '#/l10n'
import type { CelebModel } from '#/models/pic'
import { picCameraScreen, show } from '#/navigation'
import { IconButton } from '#/ui/controls/IconButton'
import { ArrowDownIcon, CameraIcon } from '#/ui/icons'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

import { celebSheet } from './celeb-sheet'

interface CelebDropDownProps {
  /**
   * While undefined, the name and the picture stay blank, but the button still opens the sheet.
   */
  readonly celeb: CelebModel | undefined
  readonly onChoose: (celeb: CelebModel) => void
}

export function CelebDropDown({ celeb, onChoose }: CelebDropDownProps) {
  const t = useTexts()
  async function choose() {
    // Without a celebrity the id 0 goes to the sheet, which then leaves out no row with another
    // id.
    const chosen = await show(celebSheet({ shownId: celeb?.id ?? 0 }))
    if (chosen) onChoose(chosen)
  }
  return (
    <div className="flex items-center gap-8 px-16 pb-16">
      <button
        type="button"
        aria-haspopup="dialog"
        onClick={() => void choose()}
        className="press flex min-h-64 min-w-0 grow items-center gap-12 rounded-32 py-6 pr-20 pl-6 text-left inset-ring-1 inset-ring-grey-200"
      >
        <ProfileImageContainer avatarUrl={celeb?.thumbnail} width={52} height={52} borderRadius={26} />
        <span className="min-w-0 grow text-18 font-bold">{celeb?.nameKo}</span>
        <ArrowDownIcon aria-hidden className="size-20 shrink-0 text-grey-600" />
      </button>
      <IconButton
        icon={CameraIcon}
        label={t.openCamera}
        onPressed={() => void show(picCameraScreen())}
        className="rounded-full bg-primary text-on-primary"
      />
    </div>
  )
}
