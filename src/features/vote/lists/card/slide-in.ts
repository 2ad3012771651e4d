import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'

/** Use it as a `ref`: animates the element once, when it is mounted. A CSS animation would repeat when a hidden page returns. */
export function slideIn(element: HTMLElement | null): void {
  if (element && !prefersReducedMotion()) {
    element.animate({ translate: ['0 5%', '0 0'] }, { duration: 180, easing: 'ease-out' })
  }
}
