import { useLayoutEffect } from 'react'

/** Lets the splash of `index.html` show, which stands there before any script has run. */
export function ResponsiveSplash() {
  useLayoutEffect(() => {
    const splash = document.querySelector<HTMLElement>('.splash')!
    splash.hidden = false
    return () => {
      splash.hidden = true
    }
  }, [])
  return null
}
