/*
 * Renders samples of the controls, grouped into sections that `ControlSamples` stacks in a fixed
 * order. Sections with interactive samples keep their values in local React state, so nothing is
 * saved and unmounting resets them. Within a section several samples often share one value, which
 * shows that the controls follow their props: changing one moves the others. States that are hard
 * to reach by hand, such as permanent loading or disabled, are passed as constants.
 */
import { useState } from 'react'

import { useTexts } from '#/l10n'

import starCandy from '../art/star-candy.svg'
import { QuorviActionButton } from '../controls/ActionButton'
import { Checkbox } from '../controls/Checkbox'
import { QuorviFeedback } from '../controls/Feedback'
import { QuorviFilterChip } from '../controls/FilterChip'
import { IconButton } from '../controls/IconButton'
import { QuorviListItem } from '../controls/ListItem'
import { NativeSelect } from '../controls/NativeSelect'
import { PortalMenuItem } from '../controls/PortalMenuItem'
import { QuorviStatusBadge } from '../controls/StatusBadge'
import { StrokedText } from '../controls/StrokedText'
import { QuorviSurface } from '../controls/Surface'
import { QuorviSwitch } from '../controls/Switch'
import { TabView } from '../controls/TabView'
import { UnderlinedText } from '../controls/UnderlinedText'
import { InfoIcon, PlusIcon } from '../icons'
import { CustomPagination } from '../lists/CustomPagination'
import { BounceRedDot } from '../motion/BounceRedDot'
import { RotationImage } from '../motion/RotationImage'
import { SmoothCircularCountdown } from '../motion/SmoothCircularCountdown'
import { EnhancedSearchBox } from '../search/EnhancedSearchBox'
import { AreaSelector } from '../selectors/AreaSelector'
import { CustomDropdown } from '../selectors/CustomDropdown'
import { Row, Section } from './Section'

/**
 * Each variant gets the same four buttons: one that loads on demand, one with an icon, one that is
 * always loading and one without `onPressed`. The last two show fixed states, so they take no
 * handler.
 */
function Buttons() {
  const t = useTexts()
  // Shared by the first button of both variants, so they go into loading together, whichever
  // button started it.
  const [isLoading, setLoading] = useState(false)
  // Imitates an operation of three seconds. The buttons with an icon call it too, but have no
  // `isLoading` of their own, so their press shows only in the first button of each row.
  const load = () => {
    setLoading(true)
    setTimeout(() => setLoading(false), 3_000)
  }
  return (
    <Section title="QuorviActionButton">
      {(['primary', 'secondary'] as const).map((variant) => (
        <Row key={variant}>
          <QuorviActionButton variant={variant} label={t.vote} onPressed={load} isLoading={isLoading} />
          <QuorviActionButton variant={variant} label={t.charging} onPressed={load} icon={<PlusIcon />} />
          <QuorviActionButton variant={variant} label={t.vote} isLoading loadingLabel={t.loading} />
          <QuorviActionButton variant={variant} label={t.closed} />
        </Row>
      ))}
      <Row>
        <IconButton icon={PlusIcon} label={t.addMedia} onPressed={load} />
        <IconButton
          icon={PlusIcon}
          label={t.addMedia}
          onPressed={load}
          className="rounded-full bg-primary text-on-primary"
        />
      </Row>
    </Section>
  )
}

/**
 * The portal menu items have no state here: `vote` stays selected, so that one selected item can
 * be compared with four others.
 */
function Selectors() {
  const t = useTexts()
  // Shared by `NativeSelect` and the first `CustomDropdown`, so a choice in one appears in the
  // other. Both must offer the same values, `DESC` and `ASC`.
  const [order, setOrder] = useState('DESC')
  const [category, setCategory] = useState('')
  // Both search boxes write here, and the paragraph below them shows whichever reported last. It
  // is not passed back to the boxes, so typing in one leaves the text of the other alone.
  const [query, setQuery] = useState('')
  // Index of the selected chip, where 0 is `t.all`. The checkbox is another view of it: ticked
  // only at 0. Ticking sets 0, and unticking sets 1, which selects `t.upcoming`. Choosing chip 2
  // also unticks the box.
  const [chip, setChip] = useState(0)
  return (
    <Section title="Search, chips, menus">
      <EnhancedSearchBox hintText={t.searchArtistOrGroup} onSearchChanged={setQuery} className="w-full rounded-48" />
      <EnhancedSearchBox
        hintText={t.search}
        initialText="Lumina"
        onSearchChanged={setQuery}
        className="w-full rounded-14"
      />
      <p className="text-12 text-grey-600">onSearchChanged: “{query}”</p>
      <Row>
        {[t.all, t.upcoming, t.closed].map((label, index) => (
          <QuorviFilterChip key={label} label={label} selected={chip === index} onSelected={() => setChip(index)} />
        ))}
        <AreaSelector />
        <label className="flex items-center gap-8">
          <Checkbox checked={chip === 0} onChanged={(isOn) => setChip(isOn ? 0 : 1)} />
          {t.all}
        </label>
        <NativeSelect label={t.candyHistory} value={order} onChanged={setOrder}>
          <option value="DESC">{t.newest}</option>
          <option value="ASC">{t.oldest}</option>
        </NativeSelect>
      </Row>
      <div className="flex w-full gap-8 overflow-x-auto rounded-8 bg-sub p-8">
        {(['vote', 'goongHap', 'pic', 'community', 'novel'] as const).map((portalType) => (
          <PortalMenuItem key={portalType} portalType={portalType} isSelected={portalType === 'vote'} />
        ))}
      </div>
      <Row>
        <CustomDropdown
          label={t.candyHistory}
          value={order}
          onChanged={setOrder}
          items={[
            { value: 'DESC', label: t.newest },
            { value: 'ASC', label: t.oldest },
          ]}
        />
        <CustomDropdown
          label={t.category}
          value={category}
          onChanged={setCategory}
          items={[
            { value: '', label: t.selectCategory },
            { value: 'store', label: t.navStore },
          ]}
        />
      </Row>
    </Section>
  )
}

/**
 * Has no state, and its handlers do nothing: these samples are only for looking at. The third
 * badge repeats the first one's colour with an alpha of hex 20, which is 32 of 255 or about 13 %,
 * to show a translucent colour. Feedback appears in normal and compact form, list items with and
 * without `detail`.
 */
function Texts() {
  const t = useTexts()
  return (
    <Section title="Badges, panels, texts">
      <Row>
        <QuorviStatusBadge label={t.voteInProgress} color="#5329cc" />
        <QuorviStatusBadge label={t.upcoming} color="#ffc44d" />
        <QuorviStatusBadge label={t.closed} color="#5329cc20" />
        <StrokedText text={t.votingComplete} strokeWidth={3} />
      </Row>
      <QuorviSurface className="w-full p-16">{t.eventNotificationsExplanation}</QuorviSurface>
      <QuorviSurface color="var(--color-grey-100)" radius={16} className="w-full p-16">
        <UnderlinedText text={t.rewardsList} underlineThickness={2} gap={4} />
      </QuorviSurface>
      <QuorviFeedback icon={InfoIcon} message={t.loadWalletFailed} actionLabel={t.retry} onAction={() => {}} />
      <QuorviFeedback compact icon={InfoIcon} message={t.loadWalletFailed} actionLabel={t.retry} onAction={() => {}} />
      <div className="w-full">
        <QuorviListItem title={t.notice} onTap={() => {}} />
        <QuorviListItem title={t.currentVersion} detail="1.0.0" onTap={() => {}} />
      </div>
    </Section>
  )
}

function Motion() {
  // Each press moves on by one and wraps around: 0, 1, 2, 3, then (3 + 1) % 4 = 0. The divisor has
  // to equal the `count` of `CustomPagination`, or the index would leave its range or never reach
  // the last positions.
  const [index, setIndex] = useState(0)
  return (
    <Section title="Motion">
      <Row>
        <SmoothCircularCountdown seconds={10} />
        <RotationImage>
          <img src={starCandy} alt="" className="size-32" />
        </RotationImage>
        <BounceRedDot />
        <button type="button" aria-label="CustomPagination" onClick={() => setIndex((index + 1) % 4)}>
          <CustomPagination count={4} currentIndex={index} />
        </button>
      </Row>
    </Section>
  )
}

function SwitchAndTabs() {
  const t = useTexts()
  // Drives two switches as opposites. The first shows `isOn` and stores the value it reports,
  // while the second shows `!isOn` and ignores the reported value, flipping the state instead.
  // From true, pressing the second sets false: the first goes off and the second on. The third is
  // fixed, to show the disabled look.
  const [isOn, setOn] = useState(true)
  // Must match the `value` of one of the tabs, `buy` or `free`.
  const [tab, setTab] = useState('buy')
  return (
    <Section title="QuorviSwitch, TabView">
      <Row>
        <QuorviSwitch label={t.pushNotifications} isOn={isOn} onChanged={setOn} />
        <QuorviSwitch label={t.pushNotifications} isOn={!isOn} onChanged={() => setOn(!isOn)} />
        <QuorviSwitch label={t.pushNotifications} isOn onChanged={() => {}} disabled />
      </Row>
      <div className="h-120 w-full">
        <TabView
          selected={tab}
          onSelected={setTab}
          tabs={[
            { value: 'buy', label: t.buyStarCandy, content: <p className="p-16">{t.priceIncludesVat}</p> },
            { value: 'free', label: t.freeChargingStation, content: <p className="p-16">{t.cottonCandyFromAds}</p> },
          ]}
        />
      </div>
    </Section>
  )
}

/**
 * A fragment without a wrapper, so that the caller's flex column lays out the sections and sets
 * the gap between them.
 */
export const ControlSamples = () => (
  <>
    <SwitchAndTabs />
    <Buttons />
    <Selectors />
    <Texts />
    <Motion />
  </>
)
