/*
 * Shows a menu at its anchor and closes the overlay with the value of the chosen item, which is
 * what `chooseFromMenu` resolves to. With a selected value the items form a radio group, without
 * one they are plain actions. The focus returns to the anchor through an effect that runs when the
 * overlay closes, so the menu's own handling is turned off with `finalFocus`.
 */
import { Menu } from '@base-ui/react/menu'
import { useEffect } from 'react'

import { markAppeared, useOverlay } from '#/navigation'

import { useDialogRoot } from '../dialogs/use-dialog-root'
import type { SelectMenuProps } from './select-menu'

/**
 * The rows are styled by the data attributes that the menu sets on them. In violet the highlight
 * leaves out the checked row, which would otherwise lose its white background.
 */
const looks = {
  plain: {
    popup: 'rounded-8 bg-white inset-ring-1 inset-ring-grey-200 p-4',
    item: 'rounded-8 text-14 font-medium text-grey-700 data-checked:font-semibold data-checked:text-grey-900 data-highlighted:bg-grey-100',
  },
  violet: {
    popup: 'rounded-16 bg-primary p-4',
    item: 'rounded-12 typo-caption10SB text-on-primary data-checked:typo-caption12R data-checked:bg-white data-checked:text-accessible-primary data-checked:shadow-[0_2px_4px_#0000001a] data-highlighted:not-data-checked:bg-white/15',
  },
}

/**
 * The values serve as React keys, so they must differ within a menu. An empty string counts as a
 * selected value: only undefined turns the items into actions.
 */
export function SelectMenu({ anchor, label, value, items, look }: SelectMenuProps) {
  const { open, close } = useOverlay<string>()
  useEffect(() => {
    // Before the menu is unmounted, or else the sheet around it would take the focus.
    if (!open) anchor.focus({ preventScroll: true })
  }, [open, anchor])
  const { popup, item } = looks[look]
  // Shared by actions and choices. A choice with a colour adds classes that put the dot and the
  // label side by side.
  const row = `grid min-h-44 cursor-pointer place-items-center px-16 py-8 text-center transition-colors duration-200 outline-none data-disabled:cursor-default data-disabled:text-grey-400 ${item}`
  return (
    <Menu.Root {...useDialogRoot()}>
      {/* Inside the page or sheet of the anchor, where screen readers look for it. */}
      <Menu.Portal container={anchor.closest<HTMLElement>('main, [role=dialog]') ?? document.body}>
        <Menu.Positioner
          ref={markAppeared}
          anchor={anchor}
          align="end"
          sideOffset={4}
          collisionPadding={16}
          // A sheet would treat a tap in the menu as the start of a swipe.
          data-base-ui-swipe-ignore
          className="outline-none"
        >
          <Menu.Popup
            aria-label={label}
            finalFocus={false}
            onKeyDown={(event) => {
              // Other keys, such as the arrows, are left to the menu.
              if (event.key !== 'Tab') return
              // Returns the focus to the anchor. By default it would go to an element below the menu.
              event.preventDefault()
              // Without a value, so the caller gets undefined as for a menu closed in another way.
              close()
            }}
            className={`max-h-(--available-height) max-w-(--available-width) min-w-(--anchor-width) origin-(--transform-origin) overflow-y-auto shadow-card outline-none transition duration-150 starting:scale-95 starting:opacity-0 data-ending-style:opacity-0 ${popup}`}
          >
            {value === undefined ? (
              items.map((action) => (
                <Menu.Item
                  key={action.value}
                  disabled={action.disabled}
                  onClick={() => close(action.value)}
                  className={row}
                >
                  {action.label}
                </Menu.Item>
              ))
            ) : (
              <Menu.RadioGroup value={value} onValueChange={close}>
                {items.map((choice) => (
                  <Menu.RadioItem
                    key={choice.value}
                    value={choice.value}
                    className={`${row} ${choice.color ? 'auto-cols-max grid-flow-col justify-start! gap-8' : ''}`}
                  >
                    {choice.color && <span style={{ backgroundColor: choice.color }} className="size-8 rounded-full" />}
                    {choice.label}
                  </Menu.RadioItem>
                ))}
              </Menu.RadioGroup>
            )}
          </Menu.Popup>
        </Menu.Positioner>
      </Menu.Portal>
    </Menu.Root>
  )
}
