import { useQuery } from '@tanstack/react-query'

import { queryClient } from '#/backend'
import { UNTIL_SIGN_OUT } from '#/backend/query-client'
import { languageOf, useLocale, useTexts } from '#/l10n'
import type { CommentModel } from '#/models/comment'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { translationProvider } from './translation'

/** The text in the author's language. If that is unknown, the first text that there is. */
export const originalOf = ({ content, locale }: CommentModel): string =>
  [content?.[locale ?? 'ko'], ...Object.values(content ?? {})].find((text) => typeof text === 'string') ?? ''

/**
 * The text of a comment for its reader. It starts with the original: the translation stored with it may be another
 * user's.
 */
export function useTranslation(comment: CommentModel) {
  const t = useTexts()
  const language = languageOf(useLocale())
  const provider = translationProvider(comment, language)
  const { data, isFetching } = useQuery({ ...provider, enabled: false })

  function change(): void {
    if (data) return void queryClient.setQueryData(provider.queryKey, { ...data, isShown: !data.isShown })
    // The translation service charges for each request.
    const request = queryClient.fetchQuery({ ...provider, gcTime: UNTIL_SIGN_OUT })
    request.catch(() => SnackbarUtil.showErrorSnackbar(t.translationFailed))
  }

  const isTranslated = data?.isShown === true
  return {
    text: isTranslated ? data.text : originalOf(comment),
    isTranslated,
    isForeign: (comment.locale ?? 'ko') !== language,
    isTranslating: isFetching,
    /** Fetches the translation, or switches between it and the original. */
    change,
  }
}
