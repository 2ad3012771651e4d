import type { ComponentType } from 'react'

export type PageComponent = ComponentType<Record<string, unknown>>

export interface LazyLoader {
  (): Promise<PageComponent>
  /** The component itself once it is there: it is then drawn at once, without waiting a moment for the promise. */
  readonly present: () => PageComponent | undefined
  /** Fetches it ahead of time; a failure then does not count. Answers whether it is there. */
  readonly preload: () => Promise<boolean>
  /** Lets the next call fetch it anew, after a failure. */
  readonly forget: () => void
}

/** A component that is fetched when it is first asked for, and once. */
export function lazyLoader(load: () => Promise<unknown>): LazyLoader {
  let loading: Promise<PageComponent> | undefined
  let component: PageComponent | undefined
  const get = () => {
    if (loading) return loading
    const fetching = (loading = load() as Promise<PageComponent>)
    fetching.then((value) => (component = value)).catch(() => {})
    return fetching
  }
  const forget = () => {
    loading = undefined
  }
  const preload = async () => {
    const fetching = get()
    try {
      await fetching
      return true
    } catch {
      if (loading === fetching) forget()
      return false
    }
  }
  return Object.assign(get, { preload, forget, present: () => component })
}
