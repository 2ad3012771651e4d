import { useTexts } from '#/l10n'
import { EmptyView } from '#/ui/lists/EmptyView'

import { useReadingChrome } from '../use-reading-chrome'

export function GoonghapArtistSelectPage() {
  const t = useTexts()
  useReadingChrome(t.viewNewGoonghap)
  return <EmptyView />
}
