/*
 * Renders a sample bottom sheet of inert rows; their translated titles are also the keys, so they
 * must differ.
 */
import { useTexts } from '#/l10n'

import { QuorviListItem } from '../controls/ListItem'
import { BottomSheet } from '../dialogs/BottomSheet'

export function SampleSheet() {
  const t = useTexts()
  return (
    <BottomSheet title={t.settings}>
      {[t.notice, t.faq, t.languageSettings, t.privacyPolicy].map((title) => (
        <QuorviListItem key={title} title={title} onTap={() => {}} />
      ))}
    </BottomSheet>
  )
}
