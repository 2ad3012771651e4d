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
  /** Fills the screen and needs a way back of its own. */
  readonly FailedScreen: ErrorFallback
  readonly FailedDialog: ErrorFallback
}

const Nothing = () => null

/** The application root hands them in, because they are made of the kit. */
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

/** Keeps what breaks inside from taking everything else with it. */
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

/** The component as soon as it is there. React holds back what it has to wait for itself, for up to 0.3 seconds. */
function useFetched(component: LazyLoader): PageComponent | undefined {
  const [present, setPresent] = useState(component.present)
  const [failure, setFailure] = useState<{ readonly reason: unknown }>()
  useLayoutEffect(() => {
    if (present) return
    component()
      .then((fetched) => setPresent(() => fetched))
      .catch((reason: unknown) => setFailure({ reason }))
  }, [component, present])
  if (failure) throw failure.reason
  return present
}

/** In milliseconds. After that the skeleton of the next page is shown, with its bars. */
const MAX_HOLD_TIME = 1_000

/** Whether the code of a page is there, or has been waited for long enough. */
export function useIsLoaded(component: LazyLoader | undefined): boolean {
  const [shown, setShown] = useState<{ readonly component: LazyLoader }>()
  const isReady = !component || shown?.component === component || component.present() !== undefined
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
 * A page opens once its code is there, and until then what is on screen stays as it is: answers the latest `place` whose
 * page could be drawn, or the first one.
 */
export function useLastLoaded<Place>(place: Place, page: LazyLoader | undefined): Place {
  const isReady = useIsLoaded(page)
  const [opened, setOpened] = useState(place)
  if (isReady && opened !== place) setOpened(place)
  return isReady ? place : opened
}

/** A step on the stack does not draw the covered pages again; a new language does. */
const Fetched = memo(({ component, args, fallback }: { component: LazyLoader; args: object; fallback: ReactNode }) => {
  useLocale()
  const present = useFetched(component)
  return present ? createElement(present, args as Record<string, unknown>) : fallback
})

interface LoadedProps {
  readonly component: LazyLoader
  readonly args: object
  readonly as?: 'Page' | 'Screen' | 'Dialog'
}

/** A component of the page table with its args, whatever becomes of fetching it. */
export function LazyComponent({ component, args, as = 'Page' }: LoadedProps) {
  const fallbacks = use(FallbacksContext)
  return (
    <ErrorBoundary Failed={fallbacks[`Failed${as}`]} onFailed={component.forget}>
      <Fetched component={component} args={args} fallback={fallbacks[`loading${as}`]} />
    </ErrorBoundary>
  )
}
