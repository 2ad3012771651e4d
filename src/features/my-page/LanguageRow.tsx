/*
 * Shows the current language and lets the user pick another in a sheet. The choice goes to
 * changeUserLanguage, which restarts the app after a successful change, so the row has no state of
 * its own to update.
 */
import { languageSheet } from '#/features/account'
import { useTexts } from '#/l10n'
import { show } from '#/navigation'
import { appSettingProvider, languageDisplayName } from '#/settings'
import { ArrowDownIcon } from '#/ui/icons'

import { changeUserLanguage } from './language'

export function LanguageRow() {
  const t = useTexts()
  const language = appSettingProvider((setting) => setting.language)
  const choose = async () => {
    const code = await show(languageSheet())
    // Without a code nothing was chosen, and the language stays as it is.
    if (code) await changeUserLanguage(code)
  }
  return (
    <section className="mt-24 border-b border-grey-200 pb-24">
      <h2 className="mb-12 text-16 font-bold">{t.languageSettings}</h2>
      <button
        type="button"
        onClick={() => void choose()}
        className="press tap-44 flex min-h-52 w-full items-center justify-between rounded-12 px-16 text-16 font-medium inset-ring-1 inset-ring-grey-200"
      >
        {languageDisplayName(language)}
        <ArrowDownIcon className="size-20 text-grey-600" />
      </button>
    </section>
  )
}
