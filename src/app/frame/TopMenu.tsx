import { useUserInfo } from '#/features/account'
import { CommonMyPoint } from '#/features/wallet'
import { goBack, navigationInfoProvider } from '#/navigation'
import { RoundBackButton } from '#/ui/controls/RoundBackButton'

import { TopRight } from './TopRight'

/** The bar over a page: the way back or the person's candy, the title, and what the page offers. */
export function TopMenu({ isFirstPage }: { isFirstPage: boolean }) {
  const { pageTitle, showMyPoint } = navigationInfoProvider()
  const { data: profile } = useUserInfo()
  return (
    <div className="grid min-h-54 shrink-0 grid-cols-[minmax(max-content,1fr)_auto_minmax(max-content,1fr)] items-center gap-8 px-24 py-3">
      <div>
        {!isFirstPage && <RoundBackButton onClick={goBack} />}
        {isFirstPage && showMyPoint && profile && <CommonMyPoint />}
      </div>
      <h1 className="line-clamp-2 text-center text-16/22 font-bold">{pageTitle}</h1>
      <div className="justify-self-end pr-8">
        <TopRight />
      </div>
    </div>
  )
}
