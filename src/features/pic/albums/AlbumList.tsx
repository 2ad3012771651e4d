/*
 * Lists the user's albums as radio buttons and saves the image to the chosen one. The id in
 * `chosen` ties the parts together: it checks the radio button, scrolls its row into view and
 * enables the save button. Creating an album only selects it, and saving the image there remains a
 * separate step. The sheet stays open after saving, so the image can be added to further albums.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useRef, useState } from 'react'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { show } from '#/navigation'
import { errorReporter } from '#/platform/error-reporter'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { BottomSheet } from '#/ui/dialogs/BottomSheet'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { PlusIcon } from '#/ui/icons'
import { FailedPart } from '#/ui/lists/FailedView'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { scrollBehavior } from '#/ui/motion/prefers-reduced-motion'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { addImage, asyncLibraryListProvider, createLibrary } from './albums'
import { newAlbumDialog } from './sheets'

/** Saves an image to one of the user's albums, or to a new one. */
export function AlbumList({ imageId }: { imageId: number }) {
  const t = useTexts()
  const userId = useUserId()
  const { data: libraries, isFetching, refetch } = useQuery(asyncLibraryListProvider(userId))
  // An id and not an index, so that the choice survives a refetch of the list. While it is
  // undefined, the save button has no handler.
  const [chosen, setChosen] = useState<number>()
  // Attached only to the row whose id is `chosen`, so it moves to another label when the choice
  // changes.
  const chosenRow = useRef<HTMLLabelElement>(null)
  // Effects run after React has updated the refs, so the ref already points to the newly chosen
  // row. With `nearest`, a row that is fully visible does not move, and the row's scroll margin
  // keeps it clear of the sticky footer.
  useEffect(() => {
    // A new album is the last one of the list. The call must not be returned: newer browsers return a promise, which
    // React would take for a clean-up function.
    chosenRow.current?.scrollIntoView({ block: 'nearest', behavior: scrollBehavior() })
  }, [chosen])
  // Shared by both mutations: the details go to the error reporter, the user sees a general text.
  const onError = (error: Error) => {
    void errorReporter.captureException(error)
    SnackbarUtil.showErrorSnackbar(t.errorOccurred)
  }
  const saving = useMutation({
    mutationFn: (libraryId: number) => addImage(libraryId, imageId),
    onSuccess: () => SnackbarUtil.showInfoSnackbar(t.imageSaved),
    onError,
  })
  // `createLibrary` puts the album into the cached list before it resolves, so a row for this id
  // exists when it is chosen.
  const creating = useMutation({
    mutationFn: (title: string) => createLibrary(userId, title),
    onSuccess: ({ id }) => setChosen(id),
    onError,
  })
  // Cancelling the dialog yields no title, and then nothing is created. A title arrives here
  // already trimmed.
  async function addAlbum() {
    const title = await show(newAlbumDialog())
    if (title) creating.mutate(title)
  }

  // Skeleton, failure and rows exclude each other. Rows that are loaded stay visible even if a
  // later refetch fails. Adding is disabled until the list is there, because `createLibrary`
  // recognises a new album by comparing with the cached list.
  return (
    <BottomSheet title={t.saveLibrary}>
      <div className="flex min-h-48 flex-wrap items-center justify-between gap-x-8">
        <h3 className="text-16 font-bold">{t.myAlbums}</h3>
        <button
          type="button"
          disabled={!libraries || creating.isPending}
          onClick={() => void addAlbum()}
          className="press flex min-h-44 items-center gap-4 text-14 font-semibold text-accessible-primary disabled:text-grey-600"
        >
          <PlusIcon aria-hidden className="size-16" />
          {t.addAlbum}
        </button>
      </div>
      {!libraries && isFetching && (
        <RowsSkeleton count={3} className="">
          <span className="flex h-56 items-center gap-12 border-b border-grey-200">
            <ShimmerLoading className="size-24 rounded-full" />
            <ShimmerLoading className="h-16 w-1/3 rounded-6" />
          </span>
        </RowsSkeleton>
      )}
      {!libraries && !isFetching && <FailedPart onRetry={() => void refetch()} />}
      {libraries?.map(({ id, title }) => (
        <label
          key={id}
          ref={id === chosen ? chosenRow : null}
          className="flex min-h-56 scroll-mb-96 items-center gap-12 border-b border-grey-200 py-8 text-16 font-medium wrap-anywhere"
        >
          <input
            type="radio"
            name="album"
            checked={id === chosen}
            onChange={() => setChosen(id)}
            className="grid size-24 shrink-0 appearance-none place-items-center rounded-full border-2 border-grey-400 before:size-10 before:rounded-full checked:border-primary checked:bg-primary checked:before:bg-white"
          />
          {title}
        </label>
      ))}
      {/* Covers the sheet's bottom padding too. Otherwise albums would be visible below the button. */}
      <footer className="sticky -bottom-(--edge) -mb-(--edge) grid bg-white pt-16 pb-(--edge) [--edge:calc(--spacing(16)+env(safe-area-inset-bottom))]">
        <QuorviActionButton
          label={t.save}
          isLoading={saving.isPending}
          onPressed={chosen === undefined ? undefined : () => saving.mutate(chosen)}
        />
      </footer>
    </BottomSheet>
  )
}
