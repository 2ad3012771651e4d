/*
 * Puts the search for artists and the list of current requests into one dialog, which shows one of
 * them at a time. Focus in the search box opens the search, and `leaveSearch` returns to the
 * requests. Typed text arrives debounced in `query` and, once trimmed, selects either a hint or
 * `FoundArtists`, whose buttons call `submit`. The outcome comes back from `useRequests` as
 * `notice` and is shown at the bottom in both views.
 */
import { Dialog } from '@base-ui/react/dialog'
import { useRef, useState } from 'react'

import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { IconButton } from '#/ui/controls/IconButton'
import { ModalDialog } from '#/ui/dialogs/ModalDialog'
import { CancelIcon, ErrorIcon, SearchIcon, SuccessIcon, VoteIcon } from '#/ui/icons'
import { EnhancedSearchBox, type SearchBoxHandle } from '#/ui/search/EnhancedSearchBox'

import type { VoteItemRequestProps } from '.'
import { CurrentApplicationsSection } from './CurrentApplicationsSection'
import { FoundArtists } from './FoundArtists'
import { PanelNote } from './PanelNote'
import { tints } from './StatusChip'
import { useRequests } from './use-requests'

/** The margin around the dialog shrinks while the keyboard is open. */
const height =
  'h-[max(calc(100dvh---spacing(128)),min(calc(100dvh---spacing(48)),--spacing(480)))] w-[calc(100vw---spacing(48))]'

/** Requests an artist as a candidate of a vote, and lists the requests of all users. */
export function VoteItemRequestDialog({ voteId, area, stopAt }: VoteItemRequestProps) {
  const t = useTexts()
  const { close } = useOverlay()
  const searchBox = useRef<SearchBoxHandle>(null)
  // Turned on by focus, which React passes up from the box to the element around it. Losing focus
  // does not turn it off, or a tap on a result would close the list before the request was made.
  const [isSearching, setSearching] = useState(false)
  const [query, setQuery] = useState('')
  // The blur is needed because only a new focus event opens the search again: if the box kept its
  // focus, a tap on it would do nothing. The text stays as it is.
  const leaveSearch = () => {
    searchBox.current?.blur()
    setSearching(false)
  }
  // Called here and not in `FoundArtists`, which is remounted for each new text, so the requests
  // in flight and the notice outlast a change of the search.
  const { submitting, notice, submit } = useRequests({ voteId, stopAt }, leaveSearch)
  // Text of spaces alone counts as empty and shows the hint instead of starting a search.
  const text = query.trim()

  return (
    <ModalDialog
      className={`flex max-w-[552px] flex-col overflow-y-auto rounded-40 no-scrollbar border-2 border-secondary bg-white ${height}`}
    >
      <header className="flex min-h-64 shrink-0 items-center gap-8 pt-4 pr-12 pl-24">
        <VoteIcon aria-hidden className="size-24 shrink-0 text-primary" />
        <Dialog.Title className="grow text-16/22 font-bold">{t.voteArtistRequest}</Dialog.Title>
        <IconButton icon={CancelIcon} label={t.close} onPressed={close} className="text-grey-600" />
      </header>
      <section
        className={`mx-16 flex flex-col rounded-16 bg-grey-100 p-12 pt-4 ${isSearching ? 'mb-16 min-h-0 grow' : 'shrink-0'}`}
      >
        <h3 className="mb-4 flex min-h-32 items-center gap-6 font-semibold">
          <SearchIcon aria-hidden className="size-16 text-grey-600" />
          <span className="grow">{t.searchArtist}</span>
          {isSearching && (
            <button
              type="button"
              aria-label={t.closeSearch}
              onClick={() => {
                // Closing the search by hand also discards the text, which `leaveSearch` alone
                // would keep. The box holds its own copy, so both that and `query` have to be
                // emptied. Otherwise the next focus could bring up results that do not match the
                // box.
                leaveSearch()
                searchBox.current?.setText('')
                setQuery('')
              }}
              className="press tap-44 grid size-28 place-items-center rounded-8 bg-grey-200 text-grey-700"
            >
              <CancelIcon className="size-16" />
            </button>
          )}
        </h3>
        <div onFocus={() => setSearching(true)}>
          <EnhancedSearchBox
            ref={searchBox}
            hintText={t.searchArtistToRequest}
            debounceDuration={200}
            onSearchChanged={setQuery}
            className="shrink-0 rounded-24"
          />
        </div>
        {isSearching && text === '' && <PanelNote icon={SearchIcon} message={t.searchArtistToRequest} />}
        {isSearching && text !== '' && (
          <FoundArtists
            key={text}
            voteId={voteId}
            scope={area === 'musical' ? 'musicalOnly' : 'kpopOnly'}
            query={text}
            submitting={submitting}
            onRequest={(artist) => void submit(artist)}
          />
        )}
      </section>
      {!isSearching && <CurrentApplicationsSection voteId={voteId} />}
      {notice && (
        <p
          role={notice.isGood ? 'status' : 'alert'}
          className={`mx-16 mb-16 flex min-h-48 shrink-0 items-center gap-8 rounded-12 px-12 py-8 font-medium inset-ring-1 [&_svg]:size-20 [&_svg]:shrink-0 ${notice.isGood ? tints.good : tints.bad}`}
        >
          {notice.isGood ? <SuccessIcon aria-hidden /> : <ErrorIcon aria-hidden />}
          {notice.text}
        </p>
      )}
    </ModalDialog>
  )
}
