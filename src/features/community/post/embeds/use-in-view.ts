import { useEffect, useRef, useState } from 'react'

/**
 * Whether an element has been near the screen. Embeds in a post fetch their data only then, because a post can have
 * thousands of them.
 */
export function useInView() {
  const element = useRef<HTMLDivElement>(null)
  const [isNear, setNear] = useState(false)
  useEffect(() => {
    if (isNear || !element.current) return
    const observer = new IntersectionObserver(([entry]) => setNear(entry?.isIntersecting === true), {
      rootMargin: '600px',
    })
    observer.observe(element.current)
    return () => observer.disconnect()
  }, [isNear])
  return { element, isNear }
}
