/*
 * Fills PictureNotice for a list without content. isSearch selects the picture and the default
 * text together, while a given message replaces only the text.
 */
import { useTexts } from '#/l10n'

import nothingFound from '../art/empty-nothing-found.svg'
import nothingYet from '../art/empty-nothing-yet.svg'
import { PictureNotice, type NoticeAction } from './PictureNotice'

interface EmptyViewProps {
  /**
   * Only a missing message falls back to the default; an empty string is kept.
   */
  readonly message?: string
  /** Shows the image and text for a search without results. */
  readonly isSearch?: boolean
  readonly action?: NoticeAction
}

export function EmptyView({ message, isSearch = false, action }: EmptyViewProps) {
  const t = useTexts()
  return (
    <PictureNotice
      picture={isSearch ? nothingFound : nothingYet}
      message={message ?? (isSearch ? t.noSearchResults : t.noData)}
      action={action}
    />
  )
}
