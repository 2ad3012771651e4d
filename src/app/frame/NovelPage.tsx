import { useTexts } from '#/l10n'
import { EmptyView } from '#/ui/lists/EmptyView'

/** The only page of the novel portal, which has no content yet. */
export function NovelPage() {
  const t = useTexts()
  return <EmptyView message={t.preparing} />
}
