import './motion.css'

/** Something new is waiting. */
export const BounceRedDot = () => <span aria-hidden className="bouncing-dot block size-8 rounded-full bg-[#f44336]" />
