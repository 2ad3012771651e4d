/*
 * Shows the name of the current board on a button, which opens a menu of the boards anchored to
 * itself. The selection belongs to the parent: a choice is only reported through `onSelected`, and
 * the button changes when a new `selected` comes back.
 */
import { getLocaleTextFromJson, useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { ArrowDownIcon } from '#/ui/icons'
import { chooseFromMenu } from '#/ui/selectors/select-menu'

interface BoardChoiceProps {
  readonly boards: readonly BoardModel[]
  readonly selected: BoardModel
  readonly onSelected: (board: BoardModel) => void
}

/** Selects the board for the post. */
export function BoardChoice({ boards, selected, onSelected }: BoardChoiceProps) {
  const t = useTexts()
  const name = getLocaleTextFromJson(selected.name)
  const choose = async (anchor: HTMLElement) => {
    const items = boards.map((board) => ({ value: board.boardId, label: getLocaleTextFromJson(board.name) }))
    // `as const` keeps `look` as the literal 'plain' instead of widening it to a string.
    const menu = { anchor, label: t.navBoard, value: selected.boardId, items, look: 'plain' } as const
    const chosen = await chooseFromMenu(menu)
    // The menu works with ids, so the answer is turned back into a board here. An answer that
    // matches no board leaves the selection alone.
    const board = boards.find(({ boardId }) => boardId === chosen)
    if (board) onSelected(board)
  }
  return (
    <button
      type="button"
      aria-label={`${t.navBoard}, ${name}`}
      aria-haspopup="menu"
      onClick={(event) => void choose(event.currentTarget)}
      className="press tap-44 flex min-h-26 w-[max(--spacing(120),13ch)] items-center justify-between rounded-13 py-5 pr-8 pl-12 text-12/16 text-grey-700 inset-ring-1 inset-ring-grey-400"
    >
      <span className="line-clamp-2 min-w-0 grow text-center">{name}</span>
      <ArrowDownIcon aria-hidden className="size-16 shrink-0" />
    </button>
  )
}
