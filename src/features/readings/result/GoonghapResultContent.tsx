/*
 * Lays out a processed reading in one language: the summary as a quotation, the score, then the
 * advice as collapsible cards. Two independent conditions shape the advice: `isComplete` chooses
 * between the texts and a skeleton, and `isPaid` decides whether either of them is wrapped in
 * `LockedPart`. Once the payment sets `isPaid` on the reading, the same advice is rendered without
 * the lock.
 */
import { Lightbulb, Sparkles, Ticket, type LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

import { useTexts } from '#/l10n'
import type { GoonghapModel, LocalizedGoonghap } from '#/models/goonghap'
import quoteClose from '#/ui/art/quote-close.svg'
import quoteOpen from '#/ui/art/quote-open.svg'
import { CollapsibleCard } from '#/ui/controls/CollapsibleCard'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { GoonghapScoreWidget } from '../pair/GoonghapScore'
import { LockedPart } from './LockedPart'

interface GoonghapResultContentProps {
  /**
   * Supplies the payment state and the id for unlocking; the texts come from `result`.
   */
  readonly reading: GoonghapModel
  /**
   * May be in another language than the app's, if the user chose one.
   */
  readonly result: LocalizedGoonghap
  /** False while only the data of the list is loaded: summary and score. */
  readonly isComplete: boolean
  /** Shown below the advice. */
  readonly children: ReactNode
}

/** Summary, score and advice. The advice is locked until the user has paid. */
export function GoonghapResultContent({ reading, result, isComplete, children }: GoonghapResultContentProps) {
  // `children` are passed into the advice, so they are missing while the skeleton shows, and in an
  // unpaid reading they lie behind the lock and can't be tapped.
  const advice = isComplete ? <Advice result={result}>{children}</Advice> : <AdviceSkeleton />
  return (
    <>
      <blockquote className="relative rounded-20 bg-white px-48 py-16 text-center shadow-card">
        <img src={quoteOpen} alt="" className="absolute top-12 left-16 w-20" />
        {result.goonghapSummary}
        <img src={quoteClose} alt="" className="absolute right-16 bottom-12 w-20" />
      </blockquote>
      <GoonghapScoreWidget goonghap={reading} result={result} />
      {reading.isPaid ? advice : <LockedPart id={reading.id}>{advice}</LockedPart>}
    </>
  )
}

/**
 * Each card is left out if its data is missing, so a result without details and tips shows just
 * `children`.
 */
function Advice({ result, children }: { result: LocalizedGoonghap; children: ReactNode }) {
  const t = useTexts()
  // The empty object lets a result without `details` yield undefined for both parts instead of
  // throwing.
  const { style, activities } = result.details ?? {}
  // Pairs of heading and text. The headings also serve as React keys, so the three must differ in
  // every translation.
  const styles = style && [
    [t.idolStyle, style.idolStyle],
    [t.userStyle, style.userStyle],
    [t.coupleStyle, style.coupleStyle],
  ]
  return (
    <div className="grid gap-8">
      {styles && (
        <AdviceCard icon={Sparkles} title={t.goonghapStyle}>
          {styles.map(([name, text]) => (
            <section key={name} className="not-first:mt-12">
              <h2 className="text-12 font-semibold text-primary">{name}</h2>
              <p className="mt-4">{text}</p>
            </section>
          ))}
        </AdviceCard>
      )}
      {activities && (
        <AdviceCard icon={Ticket} title={t.suggestedActivities}>
          <CheckedLines lines={activities.recommended} />
          <p className="mt-8">{activities.description.trim()}</p>
        </AdviceCard>
      )}
      {result.tips.length > 0 && (
        <AdviceCard icon={Lightbulb} title={t.goonghapTips}>
          <CheckedLines lines={result.tips} />
        </AdviceCard>
      )}
      {children}
    </div>
  )
}

/**
 * Uses the same gap and white cards as the advice, so that the page changes little when the texts
 * arrive.
 */
const AdviceSkeleton = () => (
  <RowsSkeleton count={2} className="grid gap-8">
    <div className="rounded-12 bg-white p-16">
      <ShimmerLoading className="h-20 w-1/3 rounded-4" />
      <ShimmerLoading className="mt-32 h-160 rounded-4" />
    </div>
  </RowsSkeleton>
)

interface AdviceCardProps {
  /**
   * The component itself, not an element, so that the card sets its size and color.
   */
  readonly icon: LucideIcon
  readonly title: string
  readonly children: ReactNode
}

/**
 * `icon` is renamed to `Icon` because JSX takes a lowercase tag for an HTML element. It is hidden
 * from screen readers, since the title next to it says enough.
 */
const AdviceCard = ({ icon: Icon, title, children }: AdviceCardProps) => (
  <CollapsibleCard
    startsOpen
    collapsesOnTap
    look="bg-white border-transparent shadow-card"
    heading={
      <span className="flex items-center gap-8 font-bold">
        <Icon aria-hidden className="size-20 text-primary" />
        {title}
      </span>
    }
  >
    {children}
  </CollapsibleCard>
)

/**
 * Keyed by position, because two lines may have the same text and the list is not reordered.
 */
const CheckedLines = ({ lines }: { lines: readonly string[] }) => (
  <ul>
    {lines.map((line, index) => (
      <li key={index}>✔️ {line}</li>
    ))}
  </ul>
)
