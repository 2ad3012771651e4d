/*
 * Lists the published questions as collapsible cards under a row of category chips. Questions and
 * categories come from one cached query that is read twice, so they load and refresh together. The
 * chosen chip and the app's language decide which questions are listed and in which language their
 * texts appear.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useTexts } from '#/l10n'
import { useOnReturn } from '#/navigation'
import { appSettingProvider } from '#/settings'
import { CollapsibleCard } from '#/ui/controls/CollapsibleCard'
import { QuorviFilterChip } from '#/ui/controls/FilterChip'
import { UnpagedList } from '#/ui/lists/UnpagedList'
import { ZoomablePictureEmbed } from '#/ui/rich-text/PictureEmbed'
import { RichText } from '#/ui/rich-text/RichText'

import { helpText } from '../help-text'
import { ALL, faqProvider, richAnswer, type Category, type Question } from './faq'

/**
 * Created once outside the component, so RichText gets the same object on each render.
 */
const embeds = { image: ZoomablePictureEmbed }

export function FAQPage() {
  const t = useTexts()
  const language = appSettingProvider((setting) => setting.language)
  const [chosen, choose] = useState(ALL)
  const questions = useQuery({ ...faqProvider, select: (faq) => faq.questions })
  useOnReturn(() => void questions.refetch())
  // Has the same query key as the questions, so it causes no second request. The empty default
  // applies until data arrives, when ALL is the only code.
  const { data: categories = [] } = useQuery({ ...faqProvider, select: (faq) => faq.categories })
  // Categories without a code are dropped: the codes A, null and B give ALL, A and B.
  const codes = [ALL, ...categories.flatMap(({ code }) => code ?? [])]
  // A refetch can remove the chosen category. The page then shows all questions instead of an
  // empty list, and the choice applies again if the category comes back.
  const selected = codes.includes(chosen) ? chosen : ALL
  const labelOf = (code: string) => (code === ALL ? t.all : categoryLabel(code, categories, language))
  // The list leaves out questions for which helpText finds no text, because their cards would have
  // no question in the heading.
  return (
    <div className="flex h-full flex-col">
      {questions.data && (
        <div className="flex shrink-0 gap-8 overflow-x-auto px-16 py-8 no-scrollbar">
          {codes.map((code) => (
            <QuorviFilterChip
              key={code}
              label={labelOf(code)}
              selected={code === selected}
              onSelected={() => choose(code)}
            />
          ))}
        </div>
      )}
      <div className="min-h-0 grow">
        <UnpagedList
          query={questions}
          filter={({ category, question }) =>
            (selected === ALL || category === selected) && helpText(question ?? undefined, language) !== ''
          }
        >
          {(question) => (
            <li key={question.id}>
              <QuestionCard
                question={question}
                category={question.category && labelOf(question.category)}
                language={language}
              />
            </li>
          )}
        </UnpagedList>
      </div>
    </div>
  )
}

/** Falls back to the code of the category. */
const categoryLabel = (code: string, categories: readonly Category[], language: string) =>
  helpText(categories.find((category) => category.code === code)?.label ?? undefined, language) || code

interface QuestionCardProps {
  readonly question: Question
  /**
   * The label to show, not the code. Null if the question has no category, and the heading then
   * omits that line.
   */
  readonly category: string | null
  readonly language: string
}

function QuestionCard({ question, category, language }: QuestionCardProps) {
  // Undefined selects the plain answer below. An empty rich answer is still an array, so it does
  // not.
  const rich = richAnswer(question, language)
  const heading = (
    <>
      {category && <span className="block text-12 font-semibold text-accessible-primary">{category}</span>}
      <b className="mt-2 block text-16/22">{helpText(question.question ?? undefined, language)}</b>
    </>
  )
  return (
    <CollapsibleCard heading={heading}>
      <div className="text-grey-700">
        {rich === undefined ? (
          <p className="whitespace-pre-line">{helpText(question.answer ?? undefined, language)}</p>
        ) : (
          <RichText content={rich} embeds={embeds} />
        )}
      </div>
    </CollapsibleCard>
  )
}
