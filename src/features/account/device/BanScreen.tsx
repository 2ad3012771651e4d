/*
 * Tells the user that the device is suspended, and lets them change the language and copy a
 * diagnostic text. The language list is built once from the table of offered languages, and the
 * selector writes the choice through `changeLanguage`. The diagnostics load separately, so the
 * message appears without waiting for them.
 */
import { useQuery } from '@tanstack/react-query'
import { Ban } from 'lucide-react'

import { useTexts } from '#/l10n'
import { OverlayHost } from '#/navigation'
import { appSettingProvider, languages, type LanguageCode } from '#/settings'
import { changeLanguage } from '#/ui/change-language'
import { NativeSelect } from '#/ui/controls/NativeSelect'
import { copyTextWithNotice } from '#/ui/copy'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'

import { banDiagnosticsProvider } from './ban-diagnostics'

/** The languages in the order of the selector, and whether it offers them. */
const isOffered: Readonly<Record<LanguageCode, boolean>> = {
  ko: true,
  en: true,
  ja: true,
  zh_CN: true,
  zh_TW: true,
  es: true,
  th: true,
  vi: true,
  id: true,
  fil: true,
  bn_BD: true,
  my: false,
}
/**
 * String keys keep the order in which the table lists them, so moving a line there moves the
 * option. `my` is false and drops out. `Object.keys` returns plain strings, hence the cast.
 */
const offered = (Object.keys(isOffered) as LanguageCode[]).filter((code) => isOffered[code])

function LanguageSelector() {
  const t = useTexts()
  const language = appSettingProvider((state) => state.language)
  // The setting may hold a language that is not offered. With `my` the value becomes '', which
  // selects the hidden placeholder. Without it the browser could show an option as selected that
  // is not the setting, and picking that option would fire no change event.
  const isListed = offered.some((code) => code === language)
  return (
    <NativeSelect
      label={t.selectLanguage}
      value={isListed ? language : ''}
      onChanged={(code) => void changeLanguage(code)}
      className="self-end"
    >
      {/* A placeholder for a language that is not in the list. Choosing the real "English" is still a change. */}
      {!isListed && (
        <option value="" hidden>
          English
        </option>
      )}
      {offered.map((code) => (
        <option key={code} value={code}>
          {code === 'bn_BD' ? 'বাংলা (BD)' : languages[code].name}
        </option>
      ))}
    </NativeSelect>
  )
}

/** The only screen of a banned device, with diagnostics that the user can copy for support. */
export function BanScreen() {
  const t = useTexts()
  // Undefined while the diagnostics load and also if they fail. The copy button and the text are
  // then left out, and the rest of the screen stays usable.
  const { data: log } = useQuery(banDiagnosticsProvider)
  // The automatic margins above the icon and below the last block share the free height, which
  // centres the message under the selector.
  return (
    <main className="mx-auto flex min-h-dvh max-w-[600px] flex-col items-center bg-white px-24 pt-safe-24 pb-safe-24 text-center">
      <LanguageSelector />
      <Ban className="mt-auto size-80 text-error" />
      <h1 className="mt-16 max-w-full text-18 font-bold hyphens-auto">{t.deviceSuspended}</h1>
      <p className="mt-12 text-16">{t.deviceSuspendedExplanation}</p>
      <p className="mt-12 text-14 text-grey-700">{t.contactSupportIfMistake}</p>
      <p className="mt-8 text-12 text-grey-700">{t.copyLogsForSupport}</p>
      <div className="mb-auto w-full">
        {log && (
          <>
            <button
              type="button"
              onClick={() => void copyTextWithNotice(log)}
              className="ml-auto block h-44 px-12 typo-body14B text-accessible-primary"
            >
              {t.copy}
            </button>
            <pre
              ref={scrollByKeys}
              className="h-240 overflow-auto rounded-8 bg-grey-100 p-12 text-left text-12 select-text"
            >
              {log}
            </pre>
          </>
        )}
      </div>
      <OverlayHost />
    </main>
  )
}
