/*
 * Collects the user's gender, birth date and birth time, and turns them into a reading with the
 * given artist. A signed-out visitor gets the login prompt instead of the form. What the user
 * enters is kept apart from the stored profile, and the two are merged on each render. Submitting
 * first checks the required fields, then runs a mutation around `askForReading`, which may ask
 * about an existing reading before it saves the profile and creates a new one. A created reading
 * opens the loading page, provided this page is still visible by then.
 */
import { useMutation } from '@tanstack/react-query'
import { Calendar, Clock, Heart, type LucideIcon } from 'lucide-react'
import { useRef, useState, type FormEvent, type ReactNode } from 'react'

import { useUserId } from '#/backend/session'
import { now } from '#/core/date-time'
import { logger } from '#/core/logger'
import { useUserInfo } from '#/features/account'
import { LoginRequired } from '#/features/account/LogIn'
import { getLocalizedTextOrDefault, useTexts } from '#/l10n'
import type { ArtistModel } from '#/models/artist'
import { goonghapLoadingPage, pushCommunityPage, useIsStillVisible, usePageTitle } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { Checkbox } from '#/ui/controls/Checkbox'
import { NativeSelect } from '#/ui/controls/NativeSelect'
import { StrokedText } from '#/ui/controls/StrokedText'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { scrollBehavior } from '#/ui/motion/prefers-reduced-motion'

import { birthSlots } from '../birth-slots'
import { EveningSky } from '../EveningSky'
import { FortuneDivider } from '../FortuneDivider'
import { GoonghapCard } from '../pair/GoonghapCard'
import { dayOf } from '../readings'
import { askForReading } from './ask-for-reading'

/** The form for the user's birth data, prefilled from the profile. */
export function GoonghapInputPage({ artist }: { artist: ArtistModel }) {
  usePageTitle(getLocalizedTextOrDefault(artist.name))
  const userId = useUserId()
  // The key remounts the form when another user signs in, so neither entries nor consent carry
  // over from one account to the next.
  return userId === null ? <LoginRequired /> : <BirthForm key={userId} artist={artist} />
}

function BirthForm({ artist }: { artist: ArtistModel }) {
  const t = useTexts()
  // Wraps the submit button at the bottom of the form, so that `agree` can scroll to it.
  const end = useRef<HTMLDivElement>(null)
  const { data: profile } = useUserInfo()
  /** Only what the user has entered. The profile, which may load later, supplies the rest. */
  const [own, setOwn] = useState<{ gender?: string; day?: string; slot?: string }>({})
  // `??` falls back to the profile only while the user has not touched the field. A field cleared
  // on purpose is '' and stays empty, where `||` would bring the stored value back. With a stored
  // "female" and no entry this is "female"; after a tap on the other button it is "male", whatever
  // the profile loads later.
  const gender = own.gender ?? profile?.gender ?? ''
  const day = own.day ?? (profile?.birthDate ? dayOf(profile.birthDate) : '')
  const slot = own.slot ?? profile?.birthTime ?? ''
  // Not prefilled from the profile: consent has to be given anew each time the form is opened.
  const [agreed, setAgreed] = useState(false)
  // Passed on as a function, not a value, because it has to be asked again after each wait.
  const isStillVisible = useIsStillVisible()
  const { mutate, isPending } = useMutation({
    // The select uses '' for an unknown birth time, but `BirthData` expects null, which the
    // database queries treat separately. So '' becomes null here, while a slot such as "3" passes
    // unchanged.
    mutationFn: () => askForReading(artist, { day, gender, slot: slot || null }, isStillVisible),
    // The result is undefined if the user declined to repeat a reading or left early. Visibility
    // is checked again because saving and inserting take time after the last check in
    // `askForReading`. Without it, the loading page would open on top of wherever the user has
    // gone.
    onSuccess: (goonghap) => goonghap && isStillVisible() && pushCommunityPage(goonghapLoadingPage({ goonghap })),
    onError(error) {
      // Logged even if the user has left; only the message depends on the page being visible.
      logger.error('Requesting a reading failed', error)
      if (isStillVisible()) SnackbarUtil.showErrorSnackbar(t.noGoodMatch)
    },
  })

  function submit(event: FormEvent) {
    // Keeps the browser from submitting the form itself, which would reload the page.
    event.preventDefault()
    // Yields the message for the first gap, in the order date, gender, consent, or false if
    // nothing is missing. With a date but neither gender nor consent, only the request for a
    // gender is shown. The birth time is optional and so not checked.
    const missing = (!day && t.enterBirthDate) || (!gender && t.selectGender) || (!agreed && t.agreeToSaveProfile)
    // A second submit while the first is running is dropped silently, as it could insert the same
    // reading twice.
    if (missing) SnackbarUtil.showErrorSnackbar(missing)
    else if (!isPending) mutate()
  }

  function agree(isAgreed: boolean) {
    setAgreed(isAgreed)
    // Ticking the box is the last step, so the submit button is brought into view. Unticking does
    // not move the page.
    if (isAgreed) end.current?.scrollIntoView({ behavior: scrollBehavior() })
  }

  return (
    <EveningSky>
      <Heading text={t.myArtists} />
      <GoonghapCard artist={artist} />
      <FortuneDivider />
      <form onSubmit={submit} className="grid grid-cols-1 gap-8">
        <Heading text={t.myInformation} />
        <Row icon={Heart} label={t.gender}>
          {(['female', 'male'] as const).map((value) => (
            <button
              key={value}
              type="button"
              aria-pressed={gender === value}
              onClick={() => setOwn({ ...own, gender: value })}
              className="press min-h-44 min-w-72 rounded-full bg-grey-200 px-16 font-semibold text-grey-700 aria-pressed:bg-primary aria-pressed:text-on-primary"
            >
              {t[value]}
            </button>
          ))}
        </Row>
        <Row icon={Calendar} label={t.birthDate}>
          {/* The native field is invisible on top of our text: date formats differ, and some phones show no placeholder. */}
          <span className="relative grid min-h-44 place-items-center rounded-12 bg-white px-16 text-14 font-medium tabular-nums inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-2 focus-within:inset-ring-accessible-primary">
            {day ? day.replaceAll('-', '.') : <span className="text-grey-600">YYYY.MM.DD</span>}
            <input
              type="date"
              aria-label={t.birthDate}
              min="1900-01-01"
              max={dayOf(now())}
              value={day}
              onChange={({ target }) => setOwn({ ...own, day: target.value })}
              className="absolute inset-0 size-full opacity-0 [&::-webkit-calendar-picker-indicator]:absolute [&::-webkit-calendar-picker-indicator]:inset-0 [&::-webkit-calendar-picker-indicator]:size-full"
            />
          </span>
        </Row>
        <Row icon={Clock} label={t.birthTime} hint={t.optional}>
          <NativeSelect
            label={t.birthTime}
            value={slot}
            onChanged={(next) => setOwn({ ...own, slot: next })}
            className="grow"
          >
            <option value="">{t.unknownBirthTime}</option>
            {birthSlots(t).map(({ value, name, range, animal }) => (
              <option key={value} value={value}>
                {[animal, name, range].filter(Boolean).join(' ')}
              </option>
            ))}
          </NativeSelect>
        </Row>
        <FortuneDivider />
        <label className={`cursor-pointer flex-nowrap! ${CARD}`}>
          <Checkbox checked={agreed} onChanged={agree} />
          <span className="min-w-0">{t.agreeToSaveBirthData}</span>
        </label>
        <div ref={end}>
          <QuorviActionButton
            type="submit"
            label={t.startGoonghapAnalysis}
            icon={<Heart aria-hidden />}
            isLoading={isPending}
            className={`mt-8 w-full ${agreed ? '' : 'bg-grey-200! text-grey-700!'}`}
          />
        </div>
      </form>
    </EveningSky>
  )
}

/**
 * Shared by `Row` and the consent label. The label overrides the wrapping, so that its text stays
 * beside the checkbox.
 */
const CARD = 'flex min-h-64 flex-wrap items-center gap-x-12 gap-y-8 rounded-20 bg-white px-16 py-10 shadow-card'

const Heading = ({ text }: { text: string }) => (
  <h2 className="mb-4 text-18 font-bold">
    <StrokedText text={text} strokeWidth={3} className="text-white" />
  </h2>
)

/**
 * `hint` is shown in grey after the label, here to mark a field as optional. `children` are the
 * controls, which are pushed to the right edge.
 */
interface RowProps {
  readonly icon: LucideIcon
  readonly label: string
  readonly hint?: string
  readonly children: ReactNode
}

/** The field wraps below the label if it does not fit beside it. */
const Row = ({ icon: Icon, label, hint, children }: RowProps) => (
  <div className={CARD}>
    <span className="flex min-w-0 items-center gap-12 font-medium">
      <Icon aria-hidden className="size-20 shrink-0 text-primary" />
      <span className="min-w-0">
        {label} {hint && <span className="text-grey-700">{hint}</span>}
      </span>
    </span>
    <span className="ml-auto flex max-w-full min-w-0 flex-wrap gap-8">{children}</span>
  </div>
)
