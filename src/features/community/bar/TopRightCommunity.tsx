/*
 * Puts a calendar button and a bell button in the top bar if the profile has `isAdmin`, and
 * renders nothing otherwise. Both buttons share one handler, which shows a test message to
 * signed-in users and the sign-in dialog to others.
 */
import { isLoggedIn, showRequireLoginDialog, useUserInfo } from '#/features/account'
import { useTexts } from '#/l10n'
import starCandy from '#/ui/art/star-candy.svg'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { BellIcon, CalendarIcon } from '#/ui/icons'
import { BounceRedDot } from '#/ui/motion/BounceRedDot'
import { RotationImage } from '#/ui/motion/RotationImage'

/**
 * Asks for the sign-in state at the time of the tap, not of the last render.
 */
const test = () => (isLoggedIn() ? SnackbarUtil.showInfoSnackbar('Test') : void showRequireLoginDialog())

const button = 'press relative grid size-44 place-items-center'

/** Placeholders for two features that do not exist yet. Only admins see them. */
export function TopRightCommunity() {
  const t = useTexts()
  const { data: profile } = useUserInfo()
  // `profile` is undefined until its query has data, so the buttons stay hidden while it loads.
  if (!profile?.isAdmin) return null
  return (
    <div className="-mr-16 flex">
      <button type="button" aria-label={t.event} onClick={test} className={button}>
        <CalendarIcon className="size-24" />
        <span className="absolute top-2 right-0">
          <RotationImage>
            <img src={starCandy} alt="" className="size-24" />
          </RotationImage>
        </span>
      </button>
      <button type="button" aria-label={t.notificationBox} onClick={test} className={button}>
        <BellIcon className="size-24" />
        <span className="absolute top-8 right-8">
          <BounceRedDot />
        </span>
      </button>
    </div>
  )
}
