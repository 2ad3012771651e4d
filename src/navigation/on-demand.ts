import type { ComponentType } from 'react'

export type PageComponent = ComponentType<Record<string, unknown>>

export interface OnDemand {
  (): Promise<PageComponent>
  /** The component once it is there, so that it can be drawn without waiting a moment for a promise. */
  readonly loaded: () => PageComponent | undefined
  /** Lets the next call fetch it anew, after a failure. */
  readonly forget: () => void
}

/** A component that is fetched when it is first asked for, and once. */
export function onDemand(load: () => Promise<unknown>): OnDemand {
  let loading: Promise<PageComponent> | undefined
  let component: PageComponent | undefined
  const fetchIt = async () => (component = (await load()) as PageComponent)
  const get = () => (loading ??= fetchIt())
  const forget = () => {
    loading = undefined
  }
  return Object.assign(get, { loaded: () => component, forget })
}
