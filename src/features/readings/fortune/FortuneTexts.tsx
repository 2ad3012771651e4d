/*
 * Renders the contents of the two fortune tabs as collapsible cards. Both components take the
 * whole fortune as their prop, so the page can render either one the same way. Parts without a
 * text or values are left out.
 */
import type { ReactNode } from 'react'

import { useTexts, type Texts } from '#/l10n'
import type { FortuneModel } from '#/models/fortune'
import { CollapsibleCard } from '#/ui/controls/CollapsibleCard'

/**
 * The order is that of the calendar, because `MonthlyFortunes` looks a title up by the number of
 * the month.
 */
const monthTitles = (t: Texts) => [
  t.fortuneOfJanuary,
  t.fortuneOfFebruary,
  t.fortuneOfMarch,
  t.fortuneOfApril,
  t.fortuneOfMay,
  t.fortuneOfJune,
  t.fortuneOfJuly,
  t.fortuneOfAugust,
  t.fortuneOfSeptember,
  t.fortuneOfOctober,
  t.fortuneOfNovember,
  t.fortuneOfDecember,
]

/**
 * Without `isOpen`, no start state is passed on to `CollapsibleCard`.
 */
const Card = ({ title, isOpen, children }: { title: string; isOpen?: boolean; children: ReactNode }) => (
  <CollapsibleCard startsOpen={isOpen} collapsesOnTap heading={<b className="font-bold">{title}</b>}>
    {children}
  </CollapsibleCard>
)

export function OverallFortune({ fortune: { aspects, lucky, advice } }: { fortune: FortuneModel }) {
  const t = useTexts()
  // Pairs of heading and text in the order of display. A pair with an empty text is dropped
  // together with its heading.
  const aspectTexts = [
    [`💝 ${t.honorFortune}`, aspects.honor],
    [`💼 ${t.businessFortune}`, aspects.career],
    [`💪 ${t.healthFortune}`, aspects.health],
    [`💰 ${t.moneyFortune}`, aspects.finances],
    [`👥 ${t.relationshipFortune}`, aspects.relationships],
  ] as const
  // These values are lists, so the check is for their length: an empty array is truthy and would
  // leave a label with nothing beside it.
  const luckyValues = [
    [t.luckyDays, lucky.days],
    [t.luckyColors, lucky.colors],
    [t.luckyNumbers, lucky.numbers],
    [t.luckyDirection, lucky.directions],
  ] as const
  // Only the first card starts open. The lines of advice use their index as the key, since two
  // lines could have the same text.
  return (
    <>
      <Card title={`🔮 ${t.overallFortune}`} isOpen>
        {aspectTexts
          .filter(([, text]) => text)
          .map(([name, text]) => (
            <section key={name} className="not-first:mt-12">
              <h3 className="text-12 font-semibold text-primary">{name}</h3>
              <p className="mt-4">{text}</p>
            </section>
          ))}
      </Card>
      <Card title={`✨ ${t.luckyKeywords}`}>
        {luckyValues
          .filter(([, values]) => values.length > 0)
          .map(([name, values]) => (
            <p key={name} className="flex flex-wrap justify-between gap-x-16 py-6">
              <span className="text-grey-700">{name}</span>
              <b className="ml-auto font-bold">{values.join(', ')}</b>
            </p>
          ))}
      </Card>
      <Card title={`💡 ${t.advice}`}>
        {advice.map((line, index) => (
          <p key={index}>• {line}</p>
        ))}
      </Card>
    </>
  )
}

export function MonthlyFortunes({ fortune: { monthlyFortunes } }: { fortune: FortuneModel }) {
  const titles = monthTitles(useTexts())
  // Sorts a copy, because `sort` works in place and would reorder the fortune that the query cache
  // holds. Month 1 takes title 0 and month 12 title 11, and a number outside that range gets an
  // empty title.
  return [...monthlyFortunes]
    .sort((a, b) => a.month - b.month)
    .map(({ month, summary, honor, career, health }) => (
      <Card key={month} title={titles[month - 1] ?? ''}>
        <p className="mb-8">{summary}</p>
        {honor && <p>💝 {honor}</p>}
        {career && <p>💼 {career}</p>}
        {health && <p>💪 {health}</p>}
      </Card>
    ))
}
