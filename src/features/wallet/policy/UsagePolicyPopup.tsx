/*
 * Builds the full-screen guide to candy expiry: the user's own expiring candy, the general rules,
 * an example with real months and some notes. The bonus query controls the display: while it
 * loads, an indicator takes the place of the whole scroll area. Its result goes to the list of the
 * user's candy, while the other sections need just translations and, for the example, the server's
 * clock.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowRight } from 'lucide-react'
import type { ReactNode } from 'react'

import { serverNow } from '#/backend/server-clock'
import { useUserId } from '#/backend/session'
import { useLocale, useTexts } from '#/l10n'
import bonusStarCandy from '#/ui/art/bonus-star-candy.svg'
import cottonCandy from '#/ui/art/cotton-candy.svg'
import { VoteCommonTitle } from '#/ui/controls/VoteCommonTitle'
import { FullScreenDialog } from '#/ui/dialogs/FullScreenDialog'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { withExampleMonths } from './example-months'
import { expireBonusProvider } from './expiring-bonus'
import { ExpiringCandy } from './ExpiringCandy'
import { ScrollCues } from './ScrollCues'

/** Explains when candy expires. Signed-in users also see their own candy that expires soon. */
export function UsagePolicyPopup() {
  const t = useTexts()
  const userId = useUserId()
  // The query is disabled without a user id, and a disabled query isn't "loading", so signed-out
  // users see the rules at once. After a failure without earlier data, bonus.data is undefined,
  // and the list shows its own message while the rules still appear.
  const bonus = useQuery(expireBonusProvider(userId))
  return (
    <FullScreenDialog label={t.expiringCandyGuide}>
      <div className="flex h-full flex-col pt-[max(--spacing(50),env(safe-area-inset-top))]">
        <div className="mx-auto w-[calc(100%---spacing(152))] min-w-min">
          <VoteCommonTitle title={t.expiringCandyGuide} />
        </div>
        {bonus.isLoading ? (
          <div className="grid place-items-center py-56">
            <SmallPulseLoadingIndicator />
          </div>
        ) : (
          <ScrollCues className="px-20 pt-24 pb-32">
            {userId !== null && <ExpiringCandy bonus={bonus.data} />}
            <ExpiryRules />
            <Example />
            <Notes />
          </ScrollCues>
        )}
      </div>
    </FullScreenDialog>
  )
}

function ExpiryRules() {
  const t = useTexts()
  return (
    <section>
      <h3 className="text-16 font-bold">{t.expirationDate}</h3>
      <p className="mt-4 text-grey-700">{t.expirationRules}</p>
      <Rule icon={cottonCandy} name={t.cottonCandy} look="bg-primary/5">
        {t.expiresAtMidnight}
      </Rule>
      <Rule icon={bonusStarCandy} name={t.bonusExpirationGuide} look="bg-point/10">
        {t.bonusExpirationRule}
      </Rule>
    </section>
  )
}

/**
 * The icon is an image URL, and look holds the classes for the background colour.
 */
interface RuleProps {
  readonly icon: string
  readonly name: string
  readonly look: string
  readonly children: ReactNode
}

const Rule = ({ icon, name, look, children }: RuleProps) => (
  <div className={`mt-12 flex items-start gap-12 rounded-12 p-14 ${look}`}>
    <img src={icon} alt="" className="size-40 shrink-0" />
    <div className="min-w-0">
      <h4 className="text-14 font-bold">{name}</h4>
      <p className="mt-4 text-grey-700">{children}</p>
    </div>
  </div>
)

function Example() {
  const t = useTexts()
  const locale = useLocale()
  // Read once, so that both rows use the same month even if it changes during the render.
  const time = serverNow()
  // Pairs of the day candy is earned and the day it expires. In December in Korea, the second row
  // runs from 20 December to 15 February: the placeholders in the translations are replaced by
  // withExampleMonths.
  const rows = [
    [t.monthThe10th, t.nextMonthThe15th],
    [t.monthThe20th, t.monthAfterNextThe15th],
  ] as const
  // The first text of a pair is its key, so the two must differ in every language.
  return (
    <section className="mt-12 rounded-12 bg-grey-100 p-14">
      <h4 className="text-14 font-bold">{t.example}</h4>
      {rows.map(([earned, expires]) => (
        <p key={earned} className="mt-8 flex flex-wrap items-center gap-x-8 text-12/18 tabular-nums">
          <span className="text-grey-700">{withExampleMonths(earned, time, locale)}</span>
          <ArrowRight aria-label="→" className="size-14 shrink-0 text-primary" />
          <b className="font-bold">{withExampleMonths(expires, time, locale)}</b>
        </p>
      ))}
    </section>
  )
}

/** The translations begin with a bullet, but the list has its own. */
const withoutBullet = (note: string) => note.replace(/^\s*[-•·]\s*/, '')

function Notes() {
  // A translation such as "• Text" becomes "Text", and one without a bullet stays as it is. The
  // keys are the untouched translations, which must therefore differ from each other.
  const t = useTexts()
  return (
    <section className="mt-32 border-t border-grey-200 pt-32">
      <h3 className="text-16 font-bold">{t.expirationPolicy}</h3>
      <ul className="mt-8 grid list-disc grid-cols-1 gap-8 pl-16 text-grey-700 marker:text-grey-400">
        {[t.candySpendingOrder, t.candyExpires, t.expiredCandyIsLost].map((note) => (
          <li key={note}>{withoutBullet(note)}</li>
        ))}
      </ul>
    </section>
  )
}
