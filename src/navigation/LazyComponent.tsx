import {
  Component,
  createContext,
  createElement,
  memo,
  use,
  useLayoutEffect,
  useState,
  type ComponentType,
  type ReactNode,
} from 'react'

import { useLocale } from '#/l10n'

import type { LazyLoader, PageComponent } from './lazy-loader'

type ErrorFallback = ComponentType<{ retry: () => void }>

/** Shown instead of a component that is loading, could not be loaded or has thrown an error. */
interface Fallbacks {
  readonly loadingPage: ReactNode
  readonly loadingScreen: ReactNode
  readonly loadingDialog: ReactNode
  readonly FailedPage: ErrorFallback
  /** Fills the screen, so it needs its own back button. */
  readonly FailedScreen: ErrorFallback
  readonly FailedDialog: ErrorFallback
}

const Nothing = () => null

/** Provided by `app/`, because the fallbacks use `ui/`, a layer above this one. */
export const FallbacksContext = createContext<Fallbacks>({
  loadingPage: null,
  loadingScreen: null,
  loadingDialog: null,
  FailedPage: Nothing,
  FailedScreen: Nothing,
  FailedDialog: Nothing,
})

interface BoundaryProps {
  readonly Failed: ErrorFallback
  readonly onFailed?: () => void
  readonly children: ReactNode
}

export class ErrorBoundary extends Component<BoundaryProps, { failed: boolean }> {
  override state = { failed: false }

  static getDerivedStateFromError = () => ({ failed: true })

  override componentDidCatch() {
    this.props.onFailed?.()
  }

  retry = () => this.setState({ failed: false })

  override render() {
    const { Failed, children } = this.props
    return this.state.failed ? <Failed retry={this.retry} /> : children
  }
}

/** Returns the component once it is loaded. Not `lazy()`: React would delay the first render by up to 0.3 s. */
function useLoadedComponent(component: LazyLoader): PageComponent | undefined {
  const [loaded, setLoaded] = useState(component.loaded)
  const [failure, setFailure] = useState<{ readonly reason: unknown }>()
  useLayoutEffect(() => {
    if (loaded) return
    component()
      .then((loadedComponent) => setLoaded(() => loadedComponent))
      .catch((reason: unknown) => setFailure({ reason }))
  }, [component, loaded])
  if (failure) throw failure.reason
  return loaded
}

/** In milliseconds. After that the skeleton of the next page is shown, with its bars. */
const MAX_HOLD_TIME = 1_000

/** Whether the code of a page is loaded, or loading has taken longer than `MAX_HOLD_TIME`. */
export function useIsLoaded(component: LazyLoader | undefined): boolean {
  const [shown, setShown] = useState<{ readonly component: LazyLoader }>()
  const isReady = !component || shown?.component === component || component.loaded() !== undefined
  useLayoutEffect(() => {
    if (isReady) return
    const show = () => setShown({ component })
    const timer = setTimeout(show, MAX_HOLD_TIME)
    component().then(show, show)
    return () => clearTimeout(timer)
  }, [component, isReady])
  return isReady
}

/**
 * Keeps the previous page on screen until the next one can be rendered: returns the latest `value` whose page is loaded, or
 * the first one.
 */
export function useLastLoaded<Value>(value: Value, page: LazyLoader | undefined): Value {
  const isReady = useIsLoaded(page)
  const [opened, setOpened] = useState(value)
  if (isReady && opened !== value) setOpened(value)
  return isReady ? value : opened
}

/** Memoized: a navigation does not re-render the hidden pages, but a new language does. */
const LoadedComponent = memo(
  ({ component, args, fallback }: { component: LazyLoader; args: object; fallback: ReactNode }) => {
    useLocale()
    const loaded = useLoadedComponent(component)
    return loaded ? createElement(loaded, args as Record<string, unknown>) : fallback
  },
)

interface LazyComponentProps {
  readonly component: LazyLoader
  readonly args: object
  readonly as?: 'Page' | 'Screen' | 'Dialog'
}

/** Renders a component of the page table, or the fallback while it loads and after a failure. */
export function LazyComponent({ component, args, as = 'Page' }: LazyComponentProps) {
  const fallbacks = use(FallbacksContext)
  return (
    <ErrorBoundary Failed={fallbacks[`Failed${as}`]} onFailed={component.forget}>
      <LoadedComponent component={component} args={args} fallback={fallbacks[`loading${as}`]} />
    </ErrorBoundary>
  )
}
