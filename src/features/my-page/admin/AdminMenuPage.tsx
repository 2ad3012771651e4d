/*
 * Gives operators the currency and charge histories, the ad inspector and a reset of the ad
 * consent. The outcome of the reset appears in snackbars, while a failure of the inspector only
 * goes to the log.
 */
import { logger } from '#/core/logger'
import { isOperator, useUserInfo } from '#/features/account'
import { chargeHistoryPage, currencyHistoryPage, pushDrawerPage, restartApp } from '#/navigation'
import { openAdInspector } from '#/platform/adverts'
import { ConsentService } from '#/platform/consent'
import { isNative } from '#/platform/runtime'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

const inspectAdverts = () => void openAdInspector().catch((error: unknown) => logger.error('Ad Inspector error', error))

/** Resets the ad consent and restarts the app, which shows the consent form again where it is required. */
async function askForConsentAgain(): Promise<void> {
  SnackbarUtil.showInfoSnackbar('GDPR 동의 초기화 중...')
  const result = await ConsentService.resetAndReinitialize()
  if (result === 'failure') SnackbarUtil.showErrorSnackbar('GDPR 재초기화 실패. 로그를 확인하세요.')
  // Only a success restarts the app. A result that is neither success nor failure ends here
  // without a further message.
  if (result !== 'success') return
  SnackbarUtil.showSuccessSnackbar('GDPR 동의가 재초기화되었습니다. EEA 모드면 동의 폼이 표시됩니다.')
  // The restart comes last, because the consent has to be reset before the app starts again.
  restartApp()
}

/** Tools for operators. In Korean only, because all operators read it. */
export function AdminMenuPage() {
  const { data: profile } = useUserInfo()
  // The role is checked here as well as in the menu of MyPage, so the tools do not depend on how
  // the page was opened.
  if (!isOperator(profile)) {
    return <p className="grid h-full place-items-center p-24 text-center">접근 권한이 없습니다.</p>
  }
  return (
    <div className="h-full overflow-y-auto px-16 pb-safe-24">
      <QuorviListItem title="캔디 내역" onTap={() => pushDrawerPage(currencyHistoryPage())} />
      <QuorviListItem title="충전 내역" onTap={() => pushDrawerPage(chargeHistoryPage())} />
      {isNative() && <QuorviListItem title="Ad Inspector" onTap={inspectAdverts} />}
      <QuorviListItem title="Reset & Reload GDPR" onTap={() => void askForConsentAgain()} />
    </div>
  )
}
