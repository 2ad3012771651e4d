import { useTexts } from '#/l10n'
import { EmptyView } from '#/ui/lists/EmptyView'

/** All that the novel portal holds: there are no novels yet. Without a store, it shows no candy either. */
export function NovelPage() {
  const t = useTexts()
  return <EmptyView message={t.preparing} />
}
