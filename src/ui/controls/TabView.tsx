import { Tabs } from '@base-ui/react/tabs'
import { useRef, type ReactNode, type TouchEvent } from 'react'

interface TabViewProps {
  readonly tabs: readonly { readonly value: string; readonly label: string; readonly content: ReactNode }[]
  readonly selected: string
  readonly onSelected: (value: string) => void
  /** A horizontal swipe selects the next or previous tab. */
  readonly isSwipeable?: boolean
}

/** In CSS pixels. A swipe must also be more than twice as wide as it is high. */
const MIN_SWIPE = 60

/** Calls `turn` with 1 after a swipe to the left, and with -1 after one to the right. */
function useSideSwipe(turn: (step: 1 | -1) => void) {
  const start = useRef<{ readonly clientX: number; readonly clientY: number }>(undefined)
  return {
    onTouchStart: ({ touches }: TouchEvent) => (start.current = touches.length === 1 ? touches[0] : undefined),
    onTouchEnd({ changedTouches }: TouchEvent) {
      const end = changedTouches[0]
      if (!start.current || !end) return
      const [across, down] = [end.clientX - start.current.clientX, end.clientY - start.current.clientY]
      if (Math.abs(across) > Math.max(MIN_SWIPE, 2 * Math.abs(down))) turn(across < 0 ? 1 : -1)
    },
  }
}

/** Must not be used on the first home screen, whose bundle does not include Base UI. */
export function TabView({ tabs, selected, onSelected, isSwipeable = false }: TabViewProps) {
  const swipe = useSideSwipe((step) => {
    const next = tabs[tabs.findIndex(({ value }) => value === selected) + step]
    if (next) onSelected(next.value)
  })
  return (
    <Tabs.Root value={selected} onValueChange={onSelected} className="flex h-full flex-col">
      <Tabs.List className="relative flex shrink-0 overflow-x-auto border-b border-grey-200 no-scrollbar">
        {tabs.map(({ value, label }) => (
          <Tabs.Tab
            key={value}
            value={value}
            className="min-h-48 min-w-min flex-1 px-8 py-8 text-16 font-semibold break-keep text-grey-600 data-active:text-accessible-primary"
          >
            {label}
          </Tabs.Tab>
        ))}
        <Tabs.Indicator className="absolute bottom-0 left-0 h-2 w-(--active-tab-width) translate-x-(--active-tab-left) bg-accessible-primary transition-[translate,width] duration-200 ease-out" />
      </Tabs.List>
      {tabs.map(({ value, content }) => (
        <Tabs.Panel
          key={value}
          value={value}
          // The panel needs no focus of its own: the keyboard reaches the elements in it.
          tabIndex={-1}
          // Without an exit animation, so that the next panel takes its place immediately.
          className="min-h-0 grow outline-none data-ending-style:hidden"
          {...(isSwipeable && swipe)}
        >
          {content}
        </Tabs.Panel>
      ))}
    </Tabs.Root>
  )
}
