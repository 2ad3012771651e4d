import { Tabs } from '@base-ui/react/tabs'
import type { ReactNode } from 'react'

interface TabViewProps {
  readonly tabs: readonly { readonly value: string; readonly label: string; readonly content: ReactNode }[]
  readonly selected: string
  readonly onSelected: (value: string) => void
}

/** Contents that take turns under a row of names. Not for the first home screen, which loads without Base UI. */
export const TabView = ({ tabs, selected, onSelected }: TabViewProps) => (
  <Tabs.Root value={selected} onValueChange={onSelected} className="flex h-full flex-col">
    <Tabs.List className="relative flex shrink-0 border-b border-grey-200">
      {tabs.map(({ value, label }) => (
        <Tabs.Tab
          key={value}
          value={value}
          className="min-h-48 min-w-0 flex-1 px-8 text-16 font-semibold text-grey-600 data-active:text-accessible-primary"
        >
          {label}
        </Tabs.Tab>
      ))}
      <Tabs.Indicator className="absolute -bottom-px left-0 h-2 w-(--active-tab-width) translate-x-(--active-tab-left) bg-accessible-primary transition-[translate,width] duration-200 ease-out" />
    </Tabs.List>
    {tabs.map(({ value, content }) => (
      <Tabs.Panel key={value} value={value} className="min-h-0 grow outline-none">
        {content}
      </Tabs.Panel>
    ))}
  </Tabs.Root>
)
