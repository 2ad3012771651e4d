import type { ComponentType } from 'react'

export type PageComponent = ComponentType<Record<string, unknown>>

export interface OnDemand {
  (): Promise<PageComponent>
  /** Lets the next call fetch it anew, after a failure. */
  readonly forget: () => void
}

/** A component that is fetched when it is first asked for, and once. */
export function onDemand(load: () => Promise<unknown>): OnDemand {
  let loading: Promise<PageComponent> | undefined
  const get = () => (loading ??= load() as Promise<PageComponent>)
  const forget = () => {
    loading = undefined
  }
  return Object.assign(get, { forget })
}
