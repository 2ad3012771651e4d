import './motion.css'

/** Marks a button that leads to something new. */
export const BounceRedDot = () => <span aria-hidden className="bouncing-dot block size-8 rounded-full bg-[#f44336]" />
