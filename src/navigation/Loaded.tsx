import { Component, createContext, createElement, Suspense, use, type ComponentType, type ReactNode } from 'react'

import type { OnDemand } from './on-demand'

interface PageStandIns {
  /** Stands where a page is still being fetched. */
  readonly waiting: ReactNode
  /** Stands where a page could not be fetched or broke. */
  readonly Failed: ComponentType<{ retry: () => void }>
}

/** What is seen in place of a page; the application root hands it in, because it is made of the kit. */
export const PageStandInsContext = createContext<PageStandIns>({ waiting: null, Failed: () => null })

interface BoundaryProps {
  readonly Failed: PageStandIns['Failed']
  readonly onRetry: () => void
  readonly children: ReactNode
}

class Boundary extends Component<BoundaryProps, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError = () => ({ failed: true })

  retry = () => {
    this.props.onRetry()
    this.setState({ failed: false })
  }

  override render() {
    const { Failed, children } = this.props
    return this.state.failed ? <Failed retry={this.retry} /> : children
  }
}

const Ready = ({ component, args }: { component: OnDemand; args: object }) =>
  createElement(use(component()), args as Record<string, unknown>)

/** A component of the page table with its args, whatever becomes of fetching it. */
export function Loaded({ component, args }: { component: OnDemand; args: object }) {
  const { waiting, Failed } = use(PageStandInsContext)
  return (
    <Boundary Failed={Failed} onRetry={component.forget}>
      <Suspense fallback={waiting}>
        <Ready component={component} args={args} />
      </Suspense>
    </Boundary>
  )
}
