import { useMutation } from '@tanstack/react-query'
import { useState } from 'react'

import { logger } from '#/core/logger'
import { languageOf, useLocale, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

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

/**
 * What is read of a comment: the author's own words first, for others may have written the translation that is stored
 * with them. Whoever wants one asks for it.
 */
export function useTranslation(comment: CommentModel) {
  const t = useTexts()
  const language = languageOf(useLocale())
  const [wantsTranslation, setWantsTranslation] = useState(false)
  const { mutate: translate, isPending: isTranslating } = useMutation({
    mutationFn: () => translateComment(comment, language),
    onSuccess: () => setWantsTranslation(true),
    onError(error) {
      logger.error('The comment was not translated', error)
      SnackbarUtil.showErrorSnackbar(t.translationFailed)
    },
  })
  const own = comment.locale ?? 'ko'
  const isForeign = own !== language
  const translation = isForeign ? textIn(comment, language) : undefined
  const isTranslated = translation !== undefined && wantsTranslation
  return {
    text: isTranslated ? translation : originalOf(comment),
    isTranslated,
    isForeign,
    isTranslating,
    /** Asks for a translation, or changes between it and the original. */
    change: () => (translation === undefined ? translate() : setWantsTranslation(!wantsTranslation)),
  }
}
