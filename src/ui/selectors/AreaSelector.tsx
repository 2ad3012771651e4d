/*
 * Shows the label of the stored area on a button, and opens a menu to choose another. The area
 * lives in the app settings: the button reads it from there and passes a choice to `setArea`, so
 * it keeps no state of its own.
 */
import { useTexts } from '#/l10n'
import { appSettingProvider, setArea } from '#/settings'

import { ArrowDownIcon } from '../icons'
import { chooseFromMenu } from './select-menu'

/**
 * The menu shows the items in this order. The first is also the fallback for the button's label.
 */
const areas = [
  { value: 'all', label: 'ALL' },
  { value: 'kpop', label: 'K-POP' },
  { value: 'musical', label: 'K-MUSICAL' },
  { value: 'pic-chart', label: 'PIC-CHART' },
] as const

/** Selects the area of the votes on the home pages (`OpenVoteList`). The vote list page has its own choice. */
export function AreaSelector() {
  const t = useTexts()
  const area = appSettingProvider((state) => state.area)
  // A stored value that is not in the list is shown as ALL.
  const label = areas.find(({ value }) => value === area)?.label ?? areas[0].label
  const choose = async (anchor: HTMLElement) => {
    const chosen = await chooseFromMenu({ anchor, label: t.category, value: area, items: areas, look: 'violet' })
    // Closing the menu without a choice gives undefined and leaves the setting alone.
    if (chosen) setArea(chosen)
  }
  return (
    <button
      type="button"
      aria-label={`${t.category}, ${label}`}
      aria-haspopup="menu"
      onClick={(event) => void choose(event.currentTarget)}
      className="press tap-44 flex items-center gap-4 rounded-16 bg-primary py-4 pr-8 pl-4 text-on-primary shadow-[0_4px_8px_color-mix(in_srgb,var(--color-primary)_30%,transparent)]"
    >
      <span className="rounded-12 bg-white px-12 py-6 typo-caption12R text-accessible-primary">{label}</span>
      <ArrowDownIcon className="size-16" />
    </button>
  )
}
