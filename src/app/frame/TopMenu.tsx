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
    <div className="relative grid h-54 shrink-0 place-items-center">
      <h1 className={`line-clamp-2 text-center text-16/22 font-bold ${isFirstPage ? 'max-w-[33%]' : 'max-w-[60%]'}`}>
        {pageTitle}
      </h1>
      <div className="absolute left-24">
        {!isFirstPage && <RoundBackButton onClick={goBack} />}
        {isFirstPage && showMyPoint && profile && <CommonMyPoint />}
      </div>
      <div className="absolute right-32">
        <TopRight />
      </div>
    </div>
  )
}
