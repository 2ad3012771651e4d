/*
 * Offers two ways out when a text in the app's language is missing: request the translation again,
 * or read an existing one. Without any results only the retry remains.
 */
import type { GoonghapModel } from '#/models/goonghap'
import { languageDisplayName } from '#/settings'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { FailedPart } from '#/ui/lists/FailedView'

interface UntranslatedProps {
  readonly reading: GoonghapModel
  readonly onRetry: () => void
  /**
   * Receives the unchanged key of `localizedResults`, such as "zh-TW", because the page looks the
   * result up by it. Only the label uses the form "zh_TW".
   */
  readonly onChosen: (language: string) => void
}

/** Shown if translating the result failed: offers a retry and the languages that exist. */
export const Untranslated = ({ reading, onRetry, onChosen }: UntranslatedProps) => (
  <>
    <FailedPart onRetry={onRetry} />
    <div className="flex flex-wrap justify-center gap-8">
      {Object.keys(reading.localizedResults ?? {}).map((language) => (
        <QuorviActionButton
          key={language}
          variant="secondary"
          label={languageDisplayName(language.replace('-', '_'))}
          onPressed={() => onChosen(language)}
          className="min-w-120"
        />
      ))}
    </div>
  </>
)
