/*
 * Lays out the bar above a page in three columns: way back and candy, title, actions. What appears
 * is decided by the caller's flags, the page's chrome and the user's profile. The parts that load
 * lazily find smaller fallbacks in the context around them.
 */
import { useUserInfo } from '#/features/account'
import { useTexts } from '#/l10n'
import {
  bottomIndexOf,
  goBack,
  LazyComponent,
  screenInfoMap,
  FallbacksContext,
  type Navigation,
  type PageChrome,
} from '#/navigation'
import { RoundBackButton } from '#/ui/controls/RoundBackButton'
import { ResetIcon } from '#/ui/icons'

import { fallbacks } from './fallbacks'
import { candyInBar } from './top-menu-items'
import { TopRight } from './TopRight'

/** The bar only has room for an icon. */
const Retry = ({ retry }: { retry: () => void }) => (
  <button
    type="button"
    aria-label={useTexts().retry}
    onClick={retry}
    className="press -mr-16 grid size-44 place-items-center"
  >
    <ResetIcon className="size-24" />
  </button>
)

/**
 * While a part loads its place stays empty, and after a failure the icon replaces the full-page
 * notice. Being a constant, it keeps the context value the same across renders.
 */
const barFallbacks = { ...fallbacks, loadingPage: null, FailedPage: Retry }

interface TopMenuProps {
  readonly navigation: Navigation
  readonly chrome: PageChrome
  readonly isFirstPage: boolean
  /**
   * `PostDetailScreen` passes false, as it has its own back button.
   */
  readonly hasWayBack: boolean
}

/** The bar above a page: back button, candy balance on the first page of the stack, title and actions. */
export function TopMenu({ navigation, chrome, isFirstPage, hasWayBack }: TopMenuProps) {
  const t = useTexts()
  // A title set in the navigation state wins over that of the chrome; an empty one falls through.
  const pageTitle = navigation.pageTitle || chrome.pageTitle?.(t)
  const tab = screenInfoMap[navigation.portalType].bottomNavigationItems[bottomIndexOf(navigation)]
  const { data: profile } = useUserInfo()
  // The equal outer columns keep the title centred. A title for screen readers only is positioned
  // absolutely and fills no column, so the actions have to name theirs.
  return (
    <FallbacksContext value={barFallbacks}>
      <div className="grid min-h-54 shrink-0 grid-cols-[minmax(max-content,1fr)_auto_minmax(max-content,1fr)] items-center gap-8 px-24 py-3 writing:hidden">
        <div className="flex items-center gap-12">
          {hasWayBack && <RoundBackButton onClick={goBack} />}
          {isFirstPage && chrome.showMyPoint && profile && <LazyComponent component={candyInBar} args={{}} />}
        </div>
        {/* For screen readers a page without a title has the name of its tab. */}
        <h1 className={pageTitle ? 'line-clamp-2 text-center text-16/22 font-bold' : 'sr-only'}>
          {pageTitle || (tab && t[tab.title])}
        </h1>
        <div className="col-start-3 justify-self-end pr-8">
          <TopRight navigation={navigation} menu={chrome.topRightMenu} />
        </div>
      </div>
    </FallbacksContext>
  )
}
