import { navigationInfoProvider } from '#/navigation'
import { goBack } from '#/navigation'

import { RoundBackButton } from './RoundBackButton'
import { TopRight } from './TopRight'

/** The bar over a page: the way back or the person's candy, the title, and what the page offers. */
export function TopMenu() {
  const { pageTitle, showMyPoint, voteNavigationStack } = navigationInfoProvider()
  const canGoBack = voteNavigationStack.length > 1
  return (
    <div className="relative grid h-54 shrink-0 place-items-center pr-32 pl-24">
      <h1 className="line-clamp-2 max-w-[60%] text-center text-16/22 font-bold">{pageTitle}</h1>
      <div className="absolute left-24">{canGoBack ? <RoundBackButton onClick={goBack} /> : showMyPoint && null}</div>
      <div className="absolute right-32">
        <TopRight />
      </div>
    </div>
  )
}
