import { useMutation } from '@tanstack/react-query'
import type { FormEvent } from 'react'

import { isRejected, queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { useFormDraft } from '#/features/account'
import { useTexts } from '#/l10n'
import { AutoGrowTextarea } from '#/ui/controls/AutoGrowTextarea'
import { IconButton } from '#/ui/controls/IconButton'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { MediaIcon, SendIcon } from '#/ui/icons'
import { SmallPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'

import { pickQnaMedia } from '../files/pick-media'
import { SelectedFiles } from '../files/SelectedFiles'
import { messageForm } from '../inquiry-drafts'
import { sendMessage } from '../send'
import { useAfterComposition } from './use-after-composition'

interface QnaMessageInputProps {
  readonly threadId: number
  /** The text of the user's last message. A draft with the same text was sent, and only its response was lost. */
  readonly lastSent: string | null
}

/** The field for the next message. What could not be sent stays in it. */
export function QnaMessageInput({ threadId, lastSent }: QnaMessageInputProps) {
  const t = useTexts()
  const emptyIfSent = (loaded: string) => (loaded.trim() === lastSent ? '' : loaded)
  const { values, files, change, edit, attach, send, isReady } = useFormDraft(...messageForm(threadId), emptyIfSent)
  const content = values.trim()
  const { afterComposition, handlers } = useAfterComposition()
  /** Keeps what the user has typed behind the text since sending it. */
  const removeSentText = () =>
    edit((typed) => {
      const text = typed.trimStart()
      return text.startsWith(content) ? text.slice(content.length).trimStart() : typed
    })
  const { mutate, isPending } = useMutation({
    async mutationFn() {
      // Once the text is stored, the conversation shows it, and only the files are left to send.
      await send(() => sendMessage({ threadId, content, files }, () => afterComposition(removeSentText)))
      attach((before) => before.filter((file) => !files.includes(file)))
    },
    onSuccess() {
      SnackbarUtil.showSuccessSnackbar(t.messageSent, { isAtTop: true })
    },
    onError(error) {
      logger.error('Sending a message to support failed', error)
      SnackbarUtil.showErrorSnackbar(`${t.sendMessageFailed}: ${errorMessageOf(error)}`)
      // Support may have closed the inquiry, and the page does not show it yet.
      if (isRejected(error)) void queryClient.invalidateQueries({ queryKey: ['qnaThreadProvider', threadId] })
    },
  })

  function submit(event: FormEvent) {
    event.preventDefault()
    if (isPending || (!content && files.length === 0)) return
    if (currentUserId() === null) SnackbarUtil.showErrorSnackbar(t.loginRequired)
    else mutate()
  }

  const addFiles = async () => {
    const chosen = await pickQnaMedia()
    attach((before) => [...before, ...chosen])
  }
  const removeFile = (file: File) => attach((before) => before.filter((other) => other !== file))

  return (
    <form onSubmit={submit} inert={!isReady} className="border-t border-grey-200 pb-safe-8">
      <div inert={isPending} className="max-h-[30dvh] overflow-y-auto px-16">
        <SelectedFiles files={files} onRemove={removeFile} size="size-60" />
      </div>
      <div className="flex items-end gap-4 px-8 pt-8">
        <IconButton
          icon={MediaIcon}
          label={t.addMedia}
          onPressed={() => isPending || void addFiles()}
          className="text-grey-600"
        />
        {/* A question moved here from the form of new inquiries may have several lines. */}
        <AutoGrowTextarea
          rows={1}
          value={values}
          // Never inert while sending: the focus would be lost, and a phone's keyboard would close. An upload locks the field.
          readOnly={isPending && files.length > 0}
          onChange={({ target }) => change(target.value)}
          {...handlers}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
            event.preventDefault()
            event.currentTarget.form?.requestSubmit()
          }}
          aria-label={t.enterMessage}
          placeholder={t.enterMessage}
          autoComplete="off"
          autoCapitalize="sentences"
          enterKeyHint="send"
          className="max-h-[min(5lh+--spacing(24),30dvh)] min-h-48 rounded-24 px-20 py-12 text-16/24 caret-accessible-primary inset-ring-1 inset-ring-grey-300 outline-none placeholder:text-grey-600 focus:inset-ring-accessible-primary"
        />
        <button
          type="submit"
          aria-label={isPending ? t.loading : t.send}
          aria-busy={isPending}
          className="press grid size-48 shrink-0 place-items-center text-accessible-primary"
        >
          {isPending ? <SmallPulseLoadingIndicator /> : <SendIcon className="size-24" />}
        </button>
      </div>
    </form>
  )
}
