import { overlay, show } from '#/navigation'

export interface SelectMenuItem {
  readonly value: string
  readonly label: string
  /** A dot of this colour goes before the label. */
  readonly color?: string
  readonly disabled?: boolean
}

export interface SelectMenuProps {
  /** The menu opens at this element and gives it the focus back. */
  readonly anchor: HTMLElement
  readonly label: string
  /** What is chosen so far; without it the items are things to do. */
  readonly value?: string
  readonly items: readonly SelectMenuItem[]
  readonly look: 'plain' | 'violet'
}

const selectMenu = overlay<SelectMenuProps, string>('SelectMenu', () =>
  import('./SelectMenu').then((module) => module.SelectMenu),
)

/** Lets a person choose one of a few; `undefined` when they leave it as it is. */
export const chooseFromMenu = (menu: SelectMenuProps) => show(selectMenu(menu))
