import type { ComponentType } from 'react'

export type PageComponent = ComponentType<Record<string, unknown>>

export interface OnDemand {
  (): Promise<PageComponent>
  /** Fetches it ahead of time; a failure then does not count. */
  readonly preload: () => Promise<PageComponent>
  /** Lets the next call fetch it anew, after a failure. */
  readonly forget: () => void
}

/** A component that is fetched when it is first asked for, and once. */
export function onDemand(load: () => Promise<unknown>): OnDemand {
  let loading: Promise<PageComponent> | undefined
  const get = () => {
    if (loading) return loading
    const fetching = (loading = load() as Promise<PageComponent>)
    // React looks for this mark: what is there already is drawn at once, without waiting a moment for the promise.
    fetching.then((value) => Object.assign(fetching, { status: 'fulfilled', value })).catch(() => {})
    return fetching
  }
  const forget = () => {
    loading = undefined
  }
  const preload = () => {
    const fetching = get()
    fetching.catch(() => {
      if (loading === fetching) forget()
    })
    return fetching
  }
  return Object.assign(get, { preload, forget })
}
