/*
 * Lays out one step of the consent: a title with a back button, the scrollable text and the button
 * to accept it. The texts come from a query under a fixed key, so the terms page and the privacy
 * page share one cached result. What accepting means is left to the page that passes `onAccept`.
 */
import { useQuery } from '@tanstack/react-query'

import { useLocale, useTexts } from '#/l10n'
import { popSignUpPage } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { RoundBackButton } from '#/ui/controls/RoundBackButton'
import { FailedView } from '#/ui/lists/FailedView'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { TextSkeleton } from '#/ui/lists/TextSkeleton'

import { asyncPolicyProvider } from './policy'
import { PolicyText } from './PolicyText'

interface AgreementProps {
  readonly text: 'terms' | 'privacy'
  readonly title: string
  /**
   * Shows the accept button as loading while the consent is being stored.
   */
  readonly isSaving?: boolean
  readonly onAccept: () => void
}

/** Terms or privacy policy, which a new user has to accept. They exist in Korean and English only. */
export function AgreementPage({ text, title, isSaving = false, onAccept }: AgreementProps) {
  const t = useTexts()
  // Together with `text` this forms the key of the policy: "terms" and "Ko" give `termsKo`. Every
  // language except Korean gets the English text.
  const language = useLocale() === 'ko' ? 'Ko' : 'En'
  // A loaded policy stays visible even if a later fetch fails, since the error view needs `policy`
  // to be missing. Until there is a policy, `onPressed` is undefined, so nobody can accept a text
  // that was not shown.
  const { data: policy, isError, refetch } = useQuery(asyncPolicyProvider)
  return (
    <div className="flex h-full flex-col bg-white pt-safe-0 pb-safe-8">
      <header className="relative grid min-h-48 shrink-0 place-items-center px-64 py-8">
        <div className="absolute top-3 left-8">
          <RoundBackButton look="grey" onClick={popSignUpPage} />
        </div>
        <h1 className="text-center text-16 font-bold">{title}</h1>
      </header>
      <div ref={scrollByKeys} className="min-h-0 grow overflow-y-auto bg-grey-100">
        {policy && (
          <div className="px-26 py-16">
            <PolicyText content={policy[`${text}${language}`].content} />
          </div>
        )}
        {!policy &&
          (isError ? <FailedView onRetry={() => void refetch()} /> : <TextSkeleton className="px-26 py-16" />)}
      </div>
      <QuorviActionButton
        label={t.accept}
        isLoading={isSaving}
        onPressed={policy && onAccept}
        className="mx-16 mt-8 shrink-0"
      />
    </div>
  )
}
