/*
 * Renders the embeds of the editor through portals into DOM containers that the editor owns: the
 * editor decides where an embed stands, and React what it shows. A `local-image` follows its
 * upload in `uploadsProvider` and swaps itself for an `image` once the upload has a key. Deleting
 * and replacing go back through the functions of the embed, which change the document.
 */
import { useEffect, type ReactNode } from 'react'
import { createPortal } from 'react-dom'

import { useTexts } from '#/l10n'
import { CancelIcon, ErrorIcon } from '#/ui/icons'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { LinkCard } from '../post/embeds/LinkCard'
import { PostPicture } from '../post/embeds/PostPicture'
import { VideoCard } from '../post/embeds/VideoCard'
import type { PlacedEmbed } from './PostEditor'
import { cancelUpload, startUpload, uploadsProvider } from './uploads'

interface EditorEmbedsProps {
  readonly embeds: readonly PlacedEmbed[]
}

/** The editor provides a container in the text for each embed, and React renders into it. */
export const EditorEmbeds = ({ embeds }: EditorEmbedsProps) =>
  embeds.map((embed) => {
    // The meaning of `data` depends on `kind`: for a `local-image` it is the id of the upload, for
    // an `image` the key that the upload produced.
    const { id, container, kind, data, remove } = embed
    // Functions, so that only the elements for the kind at hand are created.
    const renderers = {
      image: () => (
        <Removable onRemoved={remove}>
          <PostPicture data={data} />
        </Removable>
      ),
      'local-image': () => <UploadingPicture embed={embed} />,
      link: () => (
        <Removable onRemoved={remove} className="w-1/2 min-w-170">
          <LinkCard data={data} />
        </Removable>
      ),
      youtube: () => (
        <Removable onRemoved={remove}>
          <VideoCard data={data} />
        </Removable>
      ),
    }
    // The id as key keeps an embed mounted, with its effects, when others before it are added or
    // removed.
    return createPortal(renderers[kind](), container, String(id))
  })

interface RemovableProps {
  readonly onRemoved: () => void
  readonly className?: string
  readonly children: ReactNode
}

function Removable({ onRemoved, className = '', children }: RemovableProps) {
  const t = useTexts()
  return (
    <span className={`relative block ${className}`}>
      {children}
      <button
        type="button"
        aria-label={t.delete}
        onClick={onRemoved}
        className="tap-44 absolute! -top-4 -right-12 grid size-24 place-items-center rounded-full bg-grey-900 text-white"
      >
        <CancelIcon className="size-16" />
      </button>
    </span>
  )
}

/** Shows the progress of an upload. When it is done, an `image` embed replaces this one. */
function UploadingPicture({ embed }: { embed: PlacedEmbed }) {
  const t = useTexts()
  const { data: id, remove, replace } = embed
  // Undefined if there is no entry for this id. The loading indicator is then shown without a
  // percentage.
  const upload = uploadsProvider((all) => all[id])
  const key = upload?.state === 'done' ? upload.key : undefined
  // Removing the embed has cancelled the upload. If undo restores the embed, the upload starts again.
  useEffect(() => startUpload(id), [id])
  // In an effect, because `replace` dispatches a change to the editor, which notifies its
  // subscribers. That must not happen during rendering.
  useEffect(() => {
    if (key) replace('image', key)
  }, [key, replace])
  // `remove` only changes the document, so the upload is cancelled separately.
  const cancel = () => {
    cancelUpload(id)
    remove()
  }
  // After a failure the whole area is a button that starts the upload again. The percentage is
  // rounded down: 0.996 shows 99%, and 100% appears only when everything is sent.
  return (
    <Removable onRemoved={cancel}>
      <span className="my-8 grid h-200 place-items-center rounded-12 bg-grey-100 text-center text-14">
        {upload?.state === 'failed' ? (
          <button type="button" onClick={() => startUpload(id)} className="size-full px-16">
            <ErrorIcon aria-hidden className="mx-auto size-24 text-error" />
            <b className="mt-8 block">{t.uploadFailed}</b>
            <span className="mt-8 block text-12 text-grey-700">{upload.reason}</span>
          </button>
        ) : (
          <span className="grid justify-items-center gap-8">
            <MediumPulseLoadingIndicator />
            {upload?.state === 'running' && `${Math.floor(upload.sent * 100)}%`}
          </span>
        )}
      </span>
    </Removable>
  )
}
