/*
 * Offers deletion and reporting of one item behind a single button. A tap passes the sign-in
 * check, then the menu and, for a deletion, a confirmation. Only after that does the mutation call
 * the `run` of the caller. While its promise is pending, a loading indicator replaces the button,
 * so the same menu cannot start a second deletion.
 */
import { useMutation } from '@tanstack/react-query'

import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import { errorReporter } from '#/platform/error-reporter'
import { showSimpleDialog } from '#/ui/dialogs'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { MoreIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { chooseFromMenu } from '#/ui/selectors/select-menu'

interface ItemMenuProps {
  /** `null` disables the entry, `undefined` omits it. */
  readonly removal?: Removal | null
  /** `null` disables the entry, `undefined` omits it. */
  readonly onReport?: (() => unknown) | null
}

interface Removal {
  readonly title?: string
  readonly question: string
  readonly run: () => Promise<unknown>
  /** The message if `run` rejects. */
  readonly failure: string
}

const place = '-mt-12 -mr-12 grid size-44 shrink-0 place-items-center text-grey-600'

/** The menu of a post or a comment. Signed-out users get the sign-in dialog instead. */
export function ItemMenu({ removal, onReport }: ItemMenuProps) {
  const t = useTexts()
  const { mutate: remove, isPending } = useMutation({
    mutationFn: ({ run }: Removal) => run(),
    // The second argument is the removal that was passed to `remove`, so the message fits the
    // deletion that failed even if the props have changed in the meantime.
    onError(error, { failure }) {
      void errorReporter.captureException(error)
      SnackbarUtil.showErrorSnackbar(failure)
    },
  })

  async function open(anchor: HTMLElement) {
    if (!isLoggedIn()) return showRequireLoginDialog()
    // With `removal` null and `onReport` undefined, for example, the menu has one entry: a
    // disabled "delete".
    const items = [
      ...(removal === undefined ? [] : [{ value: 'delete', label: t.delete, disabled: !removal }]),
      ...(onReport === undefined ? [] : [{ value: 'report', label: t.report, disabled: !onReport }]),
    ]
    const chosen = await chooseFromMenu({ anchor, label: t.more, items, look: 'plain' })
    if (chosen === 'report') onReport?.()
    // The test of `removal` also narrows its type, which the lines below need.
    if (chosen !== 'delete' || !removal) return
    const { title = t.delete, question } = removal
    if (await showSimpleDialog({ title, content: question, cancel: true })) remove(removal)
  }

  if (isPending) {
    return (
      <span className={place}>
        <SmallPulseLoadingIndicator />
      </span>
    )
  }
  return (
    <button
      type="button"
      aria-label={t.more}
      aria-haspopup="menu"
      onClick={(event) => void open(event.currentTarget)}
      className={`press ${place}`}
    >
      <MoreIcon className="size-20" />
    </button>
  )
}
