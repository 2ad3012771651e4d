/*
 * Draws the pulsing icon at three fixed sizes through one private component, and shares the icon's
 * URL with other loading screens.
 */
import { points } from '../pictures/points'
import './loading.css'

/**
 * The file name follows the base path directly, so that path must end in a slash.
 */
export const appIcon = `${import.meta.env.BASE_URL}app_icon_128.png`

/** The app's icon, pulsing. At its largest it just fills its box. */
const PulseLoadingIndicator = ({ size }: { size: number }) => (
  <span aria-hidden className="grid shrink-0 place-items-center" style={{ width: points(size), height: points(size) }}>
    <img
      src={appIcon}
      alt=""
      className="pulse size-[96%] rounded-full bg-[#8b6cf6] object-cover motion-reduce:size-full"
    />
  </span>
)

export const SmallPulseLoadingIndicator = () => <PulseLoadingIndicator size={24} />
export const MediumPulseLoadingIndicator = () => <PulseLoadingIndicator size={40} />
export const LargePulseLoadingIndicator = () => <PulseLoadingIndicator size={60} />
