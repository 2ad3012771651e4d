import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

/** As a `ref`: what comes anew rises into its place. A style would let it rise again whenever its page is seen again. */
export function slideIn(element: HTMLElement | null): void {
  if (element && !prefersReducedMotion()) {
    element.animate({ translate: ['0 5%', '0 0'] }, { duration: 180, easing: 'ease-out' })
  }
}
