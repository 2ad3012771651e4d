/*
 * Lets a user write an inquiry, attach files and send them, with the input held in a draft rather
 * than in component state. Submitting checks the category, title and content, then runs a mutation
 * inside the draft's `send`, which hands everything to `sendInquiry`. That function reports the
 * thread back through `store`, and the stored thread is what a later attempt uses to find the
 * inquiry again. Once the thread has an id, its category and title are locked, while the content
 * and files stay editable. Progress comes from the shared upload state, not from the mutation.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { useRef, useState, type FormEvent } from 'react'

import { queryClient } from '#/backend'
import { currentUserId, useUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser, showRequireLoginDialog, useFormDraft } from '#/features/account'
import { useTexts } from '#/l10n'
import { useOverlay } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { Screen } from '#/ui/controls/Screen'
import { TextField } from '#/ui/controls/TextField'
import { errorMessageOf } from '#/ui/feedback/error-message'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'
import { CheckIcon, MediaIcon } from '#/ui/icons'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'
import { MediumPulseLoadingIndicator } from '#/ui/loading/PulseLoadingIndicator'
import { scrollBehavior } from '#/ui/motion/prefers-reduced-motion'
import { CustomDropdown } from '#/ui/selectors/CustomDropdown'

import { MAX_MEGABYTES, pickQnaMedia } from '../files/pick-media'
import { SelectedFiles } from '../files/SelectedFiles'
import { inquiryForm } from '../inquiry-drafts'
import { sendInquiry } from '../send'
import { threadListProvider } from '../threads/threads'
import { UploadProgress } from '../UploadProgress'
import { uploadsProvider } from '../uploads'
import { qnaCategoriesProvider } from './categories'

/** On a small screen the field may be scrolled out of view, and the button would seem to do nothing. */
const showFirstProblem = (form: HTMLFormElement) =>
  form.querySelector('[role=alert]:not(:empty)')?.scrollIntoView({ block: 'center', behavior: scrollBehavior() })

/** The form of a new inquiry. It keeps what could not be sent, and the next attempt continues the last one. */
export function QnaThreadCreatePage() {
  const t = useTexts()
  const { close } = useOverlay()
  const userId = useUserId()
  const { data: categories = [] } = useQuery(qnaCategoriesProvider)
  const { values, files, change, store, attach, send, isReady } = useFormDraft(...inquiryForm)
  const { categoryCode, title, content, thread } = values
  const [isSent, setSent] = useState(false)
  const end = useRef<HTMLDivElement>(null)

  // Surrounding spaces do not count: "  abcd " has 4 characters and is refused, "ab cd" has 5 and
  // passes.
  const titleProblem = title.trim().length < 5 ? t.titleAtLeast5 : undefined
  const contentProblem = content.trim().length < 10 ? t.contentAtLeast10 : undefined
  // The category of an old draft may no longer exist.
  const lacksCategory = categories.length > 0 && !categories.some(({ code }) => code === categoryCode)

  const { mutate, isPending } = useMutation({
    mutationFn: () =>
      send(async () => {
        // Both early exits resolve to undefined. True is returned just at the end, after the
        // question and its files are stored.
        if (currentUserId() === null) return void showRequireLoginDialog()
        if (await guardWithdrawnUser()) return
        // The first item of the dropdown has the value '', which is sent as null.
        const inquiry = { ...values, categoryCode: categoryCode || null, files }
        // For a new thread this runs twice: before the insert with a null id, and afterwards with
        // the real one. If the app stops in between, the draft still holds what is needed to look
        // the row up.
        await sendInquiry(inquiry, (sent) => store({ ...values, thread: sent }))
        SnackbarUtil.showSuccessSnackbar(t.inquirySubmitted)
        close()
        // If the user has left the form, the list is on screen already.
        void queryClient.invalidateQueries({ queryKey: threadListProvider(userId).queryKey })
        return true
      }),
    // The thread stored by `store` is not reset here, so submitting again continues with it
    // instead of creating a second inquiry.
    onError(error) {
      logger.error('Sending an inquiry failed', error)
      SnackbarUtil.showErrorSnackbar(`${t.submitInquiryFailed}: ${errorMessageOf(error)}`)
    },
  })

  function submit(event: FormEvent<HTMLFormElement>) {
    event.preventDefault()
    setSent(true)
    // Read now, because `currentTarget` is no longer set when the frame callback runs.
    const form = event.currentTarget
    // The alerts appear with the render that `setSent` causes, so the search for the first one
    // waits for the next frame.
    requestAnimationFrame(() => showFirstProblem(form))
    // A short title or content gets no snackbar, just the alert at its field. `isPending` keeps a
    // second submit from starting another send.
    if (lacksCategory) SnackbarUtil.showErrorSnackbar(t.selectCategory)
    else if (!titleProblem && !contentProblem && !isPending) mutate()
  }

  /** Fills in the template of the category, unless the user has written a question. */
  function chooseCategory(code: string) {
    const template = categories.find((category) => category.code === code)?.questionTemplate
    // Text equal to the template of any category counts as untouched. Going from A to B replaces
    // A's template, but after one changed character the text stays. If B has no template, the
    // content stays too.
    const isUntouched = !content || categories.some(({ questionTemplate }) => questionTemplate === content)
    change({ ...values, categoryCode: code, ...(template && isUntouched && { content: template }) })
  }

  const addFiles = async () => {
    const chosen = await pickQnaMedia()
    // Empty if nothing was picked or if the file was refused, which `pickQnaMedia` has then
    // already told the user.
    if (chosen.length === 0) return
    attach((before) => [...before, ...chosen])
    // Waits a frame so that the new thumbnail is laid out before the end of the form is scrolled
    // into view.
    requestAnimationFrame(() => end.current?.scrollIntoView({ behavior: scrollBehavior() }))
  }
  // Compares the objects, not their names, so another file with the same name stays.
  const removeFile = (file: File) => attach((before) => before.filter((other) => other !== file))
  // A thread with a null id may or may not exist on the server, so it does not lock the fields
  // yet.
  const isCreated = thread !== null && thread.id !== null
  // Messages in other inquiries upload through the same state, so just an upload marked as a
  // question counts. Finished uploads leave undefined entries, hence the `?.`.
  const upload = uploadsProvider((all) => Object.values(all).find((pending) => pending?.isQuestion))

  return (
    <Screen title={t.createInquiry} onBack={close}>
      <LoadingOverlay
        isVisible={isPending || !isReady}
        indicator={
          upload && (
            <div className="grid justify-items-center gap-12 rounded-16 bg-white p-20">
              <MediumPulseLoadingIndicator />
              <UploadProgress sent={upload.sent} />
            </div>
          )
        }
      >
        <form noValidate onSubmit={submit} className="flex h-full flex-col">
          <div className="grid min-h-0 grow content-start gap-20 overflow-y-auto px-16 pt-8 pb-16">
            {categories.length > 0 && (
              <div inert={isCreated}>
                <CustomDropdown
                  label={t.category}
                  value={(!lacksCategory && categoryCode) || ''}
                  onChanged={chooseCategory}
                  items={[
                    { value: '', label: t.category },
                    ...categories.map(({ code, label }) => ({ value: code, label })),
                  ]}
                />
                {lacksCategory && (isSent || categoryCode === '') && (
                  <p role="alert" className="mt-4 text-12 text-error-text">
                    {t.selectCategory}
                  </p>
                )}
              </div>
            )}
            <TextField
              label={t.inquiryTitle}
              hint={t.enterTitleOf5}
              value={title}
              onChange={(text) => change({ ...values, title: text })}
              problem={titleProblem}
              isSubmitted={isSent}
              isDisabled={isCreated}
            />
            <TextField
              label={t.inquiryContent}
              hint={t.enterContentOf10}
              value={content}
              onChange={(text) => change({ ...values, content: text })}
              problem={contentProblem}
              isSubmitted={isSent}
              rows={6}
            />
            <div ref={end}>
              <QuorviActionButton
                variant="secondary"
                label={t.attachPhotoOrVideo}
                icon={<MediaIcon />}
                onPressed={() => void addFiles()}
              />
              <p className="mt-8 text-12 text-grey-700">{t.attachUpTo(MAX_MEGABYTES)}</p>
              <SelectedFiles files={files} onRemove={removeFile} size="size-84" />
            </div>
          </div>
          <div className="shrink-0 px-16 pt-8 pb-safe-16">
            <QuorviActionButton
              type="submit"
              label={t.submitInquiry}
              icon={<CheckIcon />}
              isLoading={isPending}
              loadingLabel={t.loading}
              className="w-full"
            />
          </div>
        </form>
      </LoadingOverlay>
    </Screen>
  )
}
