import { overlay, show } from '#/navigation'

export interface SelectMenuItem {
  readonly value: string
  readonly label: string
  /** Adds a dot of this colour before the label. */
  readonly color?: string
  readonly disabled?: boolean
}

export interface SelectMenuProps {
  /** The menu opens at this element and returns the focus to it. */
  readonly anchor: HTMLElement
  readonly label: string
  /** The selected value. Without it, the items are actions. */
  readonly value?: string
  readonly items: readonly SelectMenuItem[]
  readonly look: 'plain' | 'violet'
}

const selectMenu = overlay<SelectMenuProps, string>('SelectMenu', () =>
  import('./SelectMenu').then((module) => module.SelectMenu),
)

/** Resolves to the value of the chosen item, or to undefined if the user closes the menu. */
export const chooseFromMenu = (menu: SelectMenuProps) => show(selectMenu(menu))
