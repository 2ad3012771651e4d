/*
 * Draws the controls below the viewfinder: gallery, flash, shutter, self-timer and change of lens.
 * It keeps no camera state of its own: values come in as props and each press goes back through a
 * callback. Two flags decide what can be pressed, `canShoot` for the shutter and, together with
 * `hasPicked`, the three settings.
 */
import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import { latestPhoto } from '#/platform/camera'
import { CameraIcon, FlashIcon, FlashOffIcon, MediaIcon, SaveIcon, SwitchCameraIcon } from '#/ui/icons'

export type Flash = 'auto' | 'torch' | 'off'

interface CameraBarProps {
  readonly flash: Flash
  /** In seconds. 0 takes the photo at once. */
  readonly timer: number
  /** The user has picked a photo from the gallery, so the camera's settings are disabled. */
  readonly hasPicked: boolean
  /**
   * False disables the shutter and the settings, but not the gallery button, so another photo can
   * be picked at that time.
   */
  readonly canShoot: boolean
  readonly onPick: () => void
  readonly onFlash: () => void
  readonly onShoot: () => void
  readonly onTimer: () => void
  readonly onSwitchLens: () => void
}

/**
 * The rest object `on` collects the five callbacks.
 */
export function CameraBar({ flash, timer, hasPicked, canShoot, ...on }: CameraBarProps) {
  const t = useTexts()
  // Used as the picture on the gallery button. While there is none, or if loading it fails, a
  // plain icon takes its place.
  const { data: latest } = useQuery({ queryKey: ['latestPhoto'], queryFn: latestPhoto })
  // With a picked photo and `canShoot` true, the shutter works but flash, timer and lens do not.
  const canSet = canShoot && !hasPicked
  // The object has one entry per `Flash` value, so a new mode needs a text here too.
  const flashName = { auto: t.flashAuto, torch: t.flashOn, off: t.flashOff }[flash]
  // A picked photo needs no exposure, so the shutter then shows the icon for saving.
  const Shutter = hasPicked ? SaveIcon : CameraIcon
  return (
    <footer className="shrink-0 bg-white pb-safe-8">
      <div className="flex h-104 items-center justify-evenly">
        <button
          type="button"
          aria-label={t.choosePhoto}
          onClick={on.onPick}
          className="press grid size-52 min-h-44 min-w-44 place-items-center overflow-hidden rounded-12 bg-grey-200 text-grey-700"
        >
          {latest ? <img src={latest} alt="" className="size-full object-cover" /> : <MediaIcon className="size-24" />}
        </button>
        <Control name={flashName} isActive={canSet} onPress={on.onFlash}>
          {flash === 'off' ? <FlashOffIcon className="size-24" /> : <FlashIcon className="size-24" />}
          {flash === 'auto' && <span className="-ml-2 text-12 font-bold">A</span>}
        </Control>
        <button
          type="button"
          aria-label={t.takePhoto}
          disabled={!canShoot}
          onClick={on.onShoot}
          className="press grid size-72 place-items-center rounded-full border-4 border-secondary bg-primary text-on-primary disabled:border-grey-300 disabled:bg-grey-300 disabled:text-grey-700"
        >
          <Shutter className="size-28" />
        </button>
        <Control name={t.selfTimer} isActive={canSet} onPress={on.onTimer}>
          <span className="text-16 font-bold tabular-nums">{timer === 0 ? t.timerOff : `${timer}s`}</span>
        </Control>
        <Control name={t.switchCamera} isActive={canSet} onPress={on.onSwitchLens}>
          <SwitchCameraIcon className="size-24" />
        </Control>
      </div>
    </footer>
  )
}

interface ControlProps {
  readonly name: string
  readonly isActive: boolean
  readonly onPress: () => void
  readonly children: ReactNode
}

/**
 * The button of one camera setting. The fixed size keeps the row steady when its content changes,
 * for example from "3s" to "10s".
 */
const Control = ({ name, isActive, onPress, children }: ControlProps) => (
  <button
    type="button"
    title={name}
    disabled={!isActive}
    onClick={onPress}
    className="press flex size-52 min-h-44 min-w-44 items-center justify-center text-primary disabled:text-grey-500"
  >
    {children}
  </button>
)
