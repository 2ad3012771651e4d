import { useRemainingSeconds } from './remaining-seconds'
import './motion.css'

/** A small pie chart that runs out, with the remaining seconds in it. */
export const SmoothCircularCountdown = ({ seconds }: { seconds: number }) => (
  <span
    style={{ animationDuration: `${seconds}s` }}
    className="countdown-pie typo-caption10SB grid size-[max(--spacing(16),1.3lh)] shrink-0 place-items-center rounded-full tracking-normal text-white tabular-nums"
  >
    {useRemainingSeconds(seconds)}
  </span>
)
