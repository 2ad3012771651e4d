import type { ComponentType } from 'react'

export type PageComponent = ComponentType<Record<string, unknown>>

export interface LazyLoader {
  (): Promise<PageComponent>
  /** Returns the component if it is loaded, so that it can be rendered without waiting for a promise. */
  readonly loaded: () => PageComponent | undefined
  /** Never rejects: resolves to whether the component is loaded. */
  readonly preload: () => Promise<boolean>
  /** After a failure: the next call loads it again. */
  readonly forget: () => void
}

/** Returns a loader that imports the component at the first call and shares the promise. */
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
  return Object.assign(get, { preload, forget, loaded: () => component })
}
