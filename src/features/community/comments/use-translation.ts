import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

import { logger } from '#/core/logger'
import { languageOf, useLocale, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

import { translateComment } from './translation'

const textIn = ({ content }: CommentModel, language: string): string | undefined => {
  const text = content?.[language]
  return typeof text === 'string' ? text : undefined
}

/** The words as they were written; where nobody knows in which language, any that there are. */
export const originalOf = (comment: CommentModel): string =>
  textIn(comment, comment.locale ?? 'ko') ??
  Object.values(comment.content ?? {}).find((text) => typeof text === 'string') ??
  ''

/** What is read of a comment: its words, or their translation into the reader's language once somebody asked for it. */
export function useTranslation(comment: CommentModel) {
  const t = useTexts()
  const language = languageOf(useLocale())
  const [showsOriginal, setShowsOriginal] = useState(false)
  const { mutate: translate, isPending: isTranslating } = useMutation({
    mutationFn: () => translateComment(comment, language),
    onError(error) {
      logger.error('The comment was not translated', error)
      SnackbarUtil.showErrorSnackbar(t.translationFailed)
    },
  })
  const own = comment.locale ?? 'ko'
  const isForeign = own !== language
  const translation = isForeign ? textIn(comment, language) : undefined
  const isTranslated = translation !== undefined && !showsOriginal
  return {
    text: isTranslated ? translation : originalOf(comment),
    isTranslated,
    isForeign,
    isTranslating,
    /** Asks for a translation, or changes between it and the original. */
    change: () => (translation === undefined ? translate() : setShowsOriginal(!showsOriginal)),
  }
}
