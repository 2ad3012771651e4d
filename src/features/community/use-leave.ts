import { useEffect, useRef } from 'react'

import { goBack } from '#/navigation'

/** Leaves the page once something is done there, unless the person has left it meanwhile. */
export function useLeave(): () => void {
  const isOpen = useRef(false)
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])
  return () => {
    if (isOpen.current) goBack()
  }
}
