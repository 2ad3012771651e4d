/*
 * Connects the form with the unpublished post to a `PostEditor`, which holds the text outside
 * React. Changes of the text flow from the editor through `handleText` and `edit` into the form,
 * but not back: the editor reads `values.text` only when it is created. For saving, `useSavePost`
 * is given `finish`, which waits for the pictures and converts the document, and `renewId`, which
 * moves the form to a new id.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState, useSyncExternalStore } from 'react'

import type { FormDraft } from '#/features/account'
import { useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { appSettingProvider, setPostAnonymousMode } from '#/settings'
import { LineInput } from '#/ui/controls/LineInput'
import { QuorviSwitch } from '#/ui/controls/Switch'
import { showSimpleDialog } from '#/ui/dialogs'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'

import { boardsProvider } from '../boards/boards'
import { communityStateInfoProvider, setCurrentBoard } from '../community-state'
import { AttachedFiles } from './AttachedFiles'
import { BoardChoice } from './BoardChoice'
import { toOperations, toPlainText } from './content'
import { EditorEmbeds } from './EditorEmbeds'
import { EditorToolbar } from './EditorToolbar'
import { pendingImageIds, insertUploadedImages } from './pictures'
import { saveUploadedImages, emptyPost, type PostValues } from './post-values'
import { PostEditor } from './PostEditor'
import { uploadsSettled } from './uploads'
import { selectedBoard, useSavePost } from './use-save-post'
import './editor.css'

/** In characters. The backend rejects longer titles. */
const MAX_TITLE_LENGTH = 100

interface PostFormProps {
  readonly artistId: number
  readonly form: FormDraft<PostValues>
}

/** The editor. It starts with the text that the user has not published yet. */
export function PostForm({ artistId, form }: PostFormProps) {
  const t = useTexts()
  // `attach` takes a function of the current list, so files picked in a dialog are added to the
  // list as it is when the dialog closes.
  const { values, files, change, attach, read, keep } = form
  const { postId, title } = values
  const { data: boards = [] } = useQuery(boardsProvider(artistId))
  // The value is not used here. The call subscribes the form to the current board, so that
  // `selectedBoard` runs again when it changes.
  communityStateInfoProvider((state) => state.currentBoard)
  const board = selectedBoard(boards, values)

  // Created once per mounted form. A new editor on each render would lose the caret and the undo
  // history.
  const [editor] = useState(() => new PostEditor(values.text))
  // The editor replaces `state` with every transaction, so even a caret move renders the form
  // again and updates the toolbar.
  useSyncExternalStore(editor.subscribe, () => editor.state)
  const embeds = useSyncExternalStore(editor.subscribe, () => editor.embeds)
  const isAnonymous = appSettingProvider((setting) => setting.postAnonymousMode)

  /** A form that was emptied gets another id: the last post may have been published although its response was lost. */
  function edit(changed: Partial<PostValues>) {
    // Records the board that is shown, even if the user never chose it. `changed` comes last, so a
    // newly chosen board wins.
    const post = { ...values, boardId: board?.boardId ?? values.boardId, ...changed }
    // The editor can be asked directly, because it applies a change before it notifies its
    // listeners.
    const isEmpty = !post.title && editor.isEmpty
    // An existing id is kept, so repeated saves refer to the same post.
    change(isEmpty ? emptyPost : { ...post, postId: post.postId || crypto.randomUUID() })
  }
  function chooseBoard(chosen: BoardModel) {
    // For an empty form, which has no draft.
    setCurrentBoard(chosen)
    edit({ boardId: chosen.boardId })
  }
  // A caret move also notifies, but leaves `doc` the same object, so the comparison skips it. As
  // an effect event, this sees the latest `values` although the subscription is made only once per
  // editor.
  const handleText = useEffectEvent(() => editor.state.doc === values.text || edit({ text: editor.state.doc }))
  useEffect(() => editor.subscribe(() => handleText()), [editor])
  // The cleanup runs when the form is closed, and reads the document as it is at that moment, not
  // as it was when the effect ran.
  useEffect(() => () => void saveUploadedImages(editor.state.doc, { read, keep }), [editor, read, keep])

  // Gives null instead of a post if a picture is still not uploaded after the wait.
  async function finish() {
    await uploadsSettled(pendingImageIds(editor.state.doc))
    // Reads the document again, because it can change during the wait above.
    const text = insertUploadedImages(editor.state.doc)
    if (pendingImageIds(text).length > 0) return null
    return { postId, title, content: toOperations(text), plainText: toPlainText(text), files, isAnonymous }
  }
  // Returns the id as well, because `postId` in the running closure still has the old value after
  // `edit`.
  function renewId(): string {
    const next = crypto.randomUUID()
    edit({ postId: next })
    return next
  }
  const { save, isSaving, progress } = useSavePost({ artistId, form, finish, renewId })
  // Applies to drafts and publishing alike. A title made only of spaces counts as missing.
  const trySaving = (isDraft: boolean) =>
    title.trim() ? save(isDraft) : void showSimpleDialog({ content: t.enterTitle })

  return (
    <LoadingOverlay isVisible={isSaving}>
      <div className="group/write flex h-full flex-col">
        <div className="flex min-h-52 shrink-0 flex-wrap items-center px-16 py-4">
          {board && <BoardChoice boards={boards} selected={board} onSelected={chooseBoard} />}
          <div className="ml-auto flex flex-wrap items-center justify-end">
            <button
              type="button"
              onClick={() => trySaving(true)}
              className="press min-h-44 px-12 text-14 font-bold text-accessible-primary"
            >
              {t.saveDraft}
            </button>
            <button
              type="button"
              onClick={() => trySaving(false)}
              className="press tap-44 ml-4 min-h-36 rounded-18 px-20 text-14 font-bold text-accessible-primary inset-ring-1 inset-ring-accessible-primary"
            >
              {t.publish}
            </button>
          </div>
        </div>
        <LineInput
          value={title}
          maxLength={MAX_TITLE_LENGTH}
          onChange={({ target }) => edit({ title: target.value })}
          onKeyDown={(event) => {
            // During a composition, as in Korean input, Enter belongs to the character being
            // composed, so the focus must stay here.
            if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
            // Enter only moves the focus. Its default action would otherwise still follow.
            event.preventDefault()
            editor.focus()
          }}
          enterKeyHint="next"
          autoComplete="off"
          aria-label={t.enterTitle}
          placeholder={t.enterTitle}
          className="mx-16 min-h-48 shrink-0 rounded-12 px-16 py-8 text-16 font-semibold writing:hidden inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-2 focus-within:inset-ring-accessible-primary"
        />
        <div
          ref={editor.mount}
          data-hint={editor.isEmpty ? t.enterContent : undefined}
          onClick={({ target, currentTarget }) => target === currentTarget && editor.focus()}
          className="post-editor mx-16 mt-8 mb-12 min-h-0 grow overflow-x-hidden overflow-y-auto rounded-12 border-2 border-transparent p-14 text-16/26 writing:mt-0 writing:mb-8 outline-1 -outline-offset-1 outline-grey-300 focus-within:outline-2 focus-within:-outline-offset-2 focus-within:outline-accessible-primary"
        />
        <EditorEmbeds embeds={embeds} />
        <AttachedFiles
          files={files}
          progress={isSaving ? progress : undefined}
          onChanged={(left) => attach(() => left)}
        />
        {/* Hidden while the user is typing: the keyboard leaves little room for the text. */}
        <div className="flex min-h-48 shrink-0 items-center justify-end gap-12 border-t border-grey-200 px-16 font-medium group-has-[.ProseMirror-focused]/write:hidden">
          {t.anonymousPosting}
          <QuorviSwitch label={t.anonymousPosting} isOn={isAnonymous} onChanged={setPostAnonymousMode} />
        </div>
        <EditorToolbar editor={editor} board={board} onFiles={(added) => attach((all) => [...all, ...added])} />
      </div>
    </LoadingOverlay>
  )
}
