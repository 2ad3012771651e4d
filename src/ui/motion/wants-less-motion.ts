/** Whether the person has asked the phone for less motion. Styles follow that by themselves; scripts ask here. */
export const wantsLessMotion = (): boolean => matchMedia('(prefers-reduced-motion: reduce)').matches

/** How to scroll to what the person has not touched. */
export const gently = (): ScrollBehavior => (wantsLessMotion() ? 'instant' : 'smooth')
