import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { appSettingProvider, languageMap, setLanguage } from '#/settings'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'
import { CheckIcon } from '#/ui/icons'

/** All languages of the application; the chosen one is spoken at once. */
export function LanguageSheet() {
  const t = useTexts()
  const { close } = useOverlay()
  const current = appSettingProvider((state) => state.language)
  const choose = (code: string) => {
    if (code !== current) setLanguage(code)
    close()
  }
  return (
    <BottomSheet title={t.selectLanguage} className="">
      <ul>
        {Object.entries(languageMap).map(([code, name]) => (
          <li key={code} className="border-b border-grey-100 last:border-0">
            <button
              type="button"
              aria-pressed={code === current}
              onClick={() => choose(code)}
              className="typo-body16M flex h-48 w-full items-center justify-between px-20 text-grey-900 aria-pressed:text-primary"
            >
              {name}
              {code === current && <CheckIcon className="size-24" />}
            </button>
          </li>
        ))}
      </ul>
    </BottomSheet>
  )
}
