/*
 * Shows the languages as a sheet of buttons and closes with the code of the tapped one. The sheet
 * stores no setting itself: the choice leaves through `close`.
 */
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { appSettingProvider, languageCodes, languages } from '#/settings'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'
import { CheckIcon } from '#/ui/icons'

/** Lists each language under its own name. The result is the code of the chosen one. */
export function LanguageSheet() {
  const t = useTexts()
  const { close } = useOverlay<string>()
  // Other buttons get `undefined` for `aria-current`, which leaves the attribute out. The
  // `aria-[current]` styles match its mere presence, so "false" would style them too.
  const current = appSettingProvider((setting) => setting.language)
  // The `lang` attribute needs a hyphen: "zh_CN" becomes "zh-CN" there, while `close` gets the
  // code unchanged.
  return (
    <BottomSheet title={t.selectLanguage}>
      <ul className="grid gap-x-16 min-[481px]:grid-cols-2">
        {languageCodes.map((code) => (
          <li key={code}>
            <button
              type="button"
              lang={code.replace('_', '-')}
              aria-current={code === current ? 'true' : undefined}
              onClick={() => close(code)}
              className="flex min-h-52 w-full items-center justify-between rounded-12 px-16 text-16 aria-[current]:bg-primary/8 aria-[current]:font-bold aria-[current]:text-accessible-primary"
            >
              {languages[code].name}
              {code === current && <CheckIcon className="size-20" />}
            </button>
          </li>
        ))}
      </ul>
    </BottomSheet>
  )
}
