/*
 * Shows the terms or the privacy policy with a switch between Korean and English. One query holds
 * both documents in both languages, and the document and the chosen language together select the
 * text, so switching needs no fetch. The two page components just fix which document is meant.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { asyncPolicyProvider } from '#/features/account/agreement/policy'
import { PolicyText } from '#/features/account/agreement/PolicyText'
import { appSettingProvider } from '#/settings'
import { FailedView } from '#/ui/lists/FailedView'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { TextSkeleton } from '#/ui/lists/TextSkeleton'

/**
 * The keys are the endings of the policy's field names: 'terms' and 'Ko' select termsKo.
 */
const languages = { Ko: '한국어', En: 'English' } as const
type PolicyLanguage = keyof typeof languages

/** Terms or privacy policy. They exist in Korean and English only. */
export function Policy({ text }: { text: 'terms' | 'privacy' }) {
  // The app's language sets just the first choice, and anything but Korean starts in English. A
  // later change of the setting leaves the choice alone.
  const [language, choose] = useState<PolicyLanguage>(() =>
    appSettingProvider.getState().language === 'ko' ? 'Ko' : 'En',
  )
  const { data: policy, isFetching, refetch } = useQuery(asyncPolicyProvider)
  // Data from an earlier fetch stays visible while a refetch runs or fails.
  if (!policy)
    return isFetching ? <TextSkeleton className="px-16 pt-64" /> : <FailedView onRetry={() => void refetch()} />
  return (
    <div className="flex h-full flex-col bg-white">
      <div role="radiogroup" className="mx-16 my-8 flex shrink-0 self-end rounded-full bg-grey-100">
        {Object.entries(languages).map(([code, name]) => (
          <button
            key={code}
            type="button"
            role="radio"
            aria-checked={code === language}
            onClick={() => choose(code as PolicyLanguage)}
            className="press min-h-48 rounded-full px-20 font-medium text-grey-700 aria-checked:bg-primary aria-checked:text-on-primary"
          >
            {name}
          </button>
        ))}
      </div>
      <div ref={scrollByKeys} className="min-h-0 grow overflow-y-auto px-16 pb-safe-24">
        <PolicyText content={policy[`${text}${language}`].content} />
      </div>
    </div>
  )
}

export function TermsPage() {
  return <Policy text="terms" />
}

export function PrivacyPage() {
  return <Policy text="privacy" />
}
