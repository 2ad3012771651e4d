import { useMutation, useQuery } from '@tanstack/react-query'
import { useEffect, useState, useSyncExternalStore } from 'react'

import { queryClient } from '#/backend'
import { currentUserId } from '#/backend/session'
import { logger } from '#/core/logger'
import { guardWithdrawnUser } from '#/features/account'
import { useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { myPostsPage, pushCommunityPage, useLeavePage, usePageChrome } from '#/navigation'
import { appSettingProvider, setPostAnonymousMode } from '#/settings'
import { LineInput } from '#/ui/controls/LineInput'
import { QuorviSwitch } from '#/ui/controls/Switch'
import { showSimpleDialog } from '#/ui/dialogs'
import { LoadingOverlay } from '#/ui/loading/LoadingOverlay'
import { reasonOf } from '#/ui/notices/reason-of'
import { SnackbarUtil } from '#/ui/notices/SnackbarUtil'

import { boardsProvider } from '../boards/boards'
import { communityStateInfoProvider, setCurrentBoard } from '../community-state'
import { AttachedFiles } from './AttachedFiles'
import { BoardChoice } from './BoardChoice'
import { EditorEmbeds } from './EditorEmbeds'
import { EditorToolbar } from './EditorToolbar'
import { PostEditor } from './PostEditor'
import { savePost } from './save-post'
import { PictureUploads } from './uploads'
import './editor.css'

/** Where a post is written, for a board of the artist at whom the person is. */
export function PostWritePage() {
  const t = useTexts()
  usePageChrome({
    showBottomNavigation: false,
    showPortal: true,
    showTopMenu: true,
    topRightMenu: 'none',
    pageTitle: t.createPost,
  })
  const [artistId] = useState(() => communityStateInfoProvider.getState().currentArtist?.id ?? 0)
  const { data: boards = [] } = useQuery(boardsProvider(artistId))
  const currentBoard = communityStateInfoProvider((state) => state.currentBoard)
  const boardAmong = (some: readonly BoardModel[]) =>
    some.find(({ boardId }) => boardId === currentBoard?.boardId) ?? some[0]
  const board = boardAmong(boards)

  const [editor] = useState(() => new PostEditor())
  const [uploads] = useState(() => new PictureUploads())
  useSyncExternalStore(editor.subscribe, () => editor.state)
  useEffect(() => () => uploads.giveUpAll(), [uploads])
  const leave = useLeavePage()
  const [postId, setPostId] = useState(() => crypto.randomUUID())
  const [title, setTitle] = useState('')
  const [files, setFiles] = useState<readonly File[]>([])
  const [progress, setProgress] = useState<Readonly<Record<number, number>>>({})
  const isAnonymous = appSettingProvider((setting) => setting.postAnonymousMode)

  const { mutate, isPending } = useMutation({
    async mutationFn(isTemporary: boolean) {
      const userId = currentUserId()
      if (await guardWithdrawnUser()) return 'stopped'
      // If the boards have not come, they are asked for again: nobody would ever see a post without one.
      const goal = board ?? boardAmong(await queryClient.fetchQuery(boardsProvider(artistId)))
      await uploads.settled()
      for (const { kind, data, replace } of editor.embeds)
        if (kind === 'local-image') replace('image', uploads.keyOf(data))
      const onProgress = (file: number, sent: number) => setProgress((all) => ({ ...all, [file]: sent }))
      const isSaved = await savePost({
        postId,
        userId,
        boardId: goal?.boardId ?? null,
        title,
        content: editor.operations(),
        plainText: editor.plainText(),
        files,
        isAnonymous,
        isTemporary,
        onProgress,
      })
      if (!isSaved) return 'refused'
      // What is saved after a draft is a post of its own.
      setPostId(crypto.randomUUID())
      return 'saved'
    },
    onSuccess(result, isTemporary) {
      if (result === 'refused') void showSimpleDialog({ title: t.inappropriateContent })
      if (result !== 'saved') return
      if (isTemporary) return void offerDrafts()
      SnackbarUtil.showInfoSnackbar(t.postSaved)
      leave()
    },
    onError(error) {
      logger.error('The post was not saved', error)
      SnackbarUtil.showErrorSnackbar(`Error saving post: ${reasonOf(error)}`)
    },
    onSettled: () => setProgress({}),
  })

  async function offerDrafts() {
    const isWanted = await showSimpleDialog({ title: t.draftSaved, content: t.goToDrafts, cancel: true })
    if (isWanted) pushCommunityPage(myPostsPage())
  }

  function save(isTemporary: boolean) {
    if (title.trim()) mutate(isTemporary)
    else void showSimpleDialog({ content: t.enterTitle })
  }

  return (
    <LoadingOverlay isVisible={isPending}>
      <div className="group/write flex h-full flex-col">
        <div className="flex min-h-52 shrink-0 flex-wrap items-center px-16 py-4">
          {board && <BoardChoice boards={boards} selected={board} onSelected={setCurrentBoard} />}
          <div className="ml-auto flex flex-wrap items-center justify-end">
            <button
              type="button"
              onClick={() => save(true)}
              className="press min-h-44 px-12 text-14 font-bold text-accessible-primary"
            >
              {t.saveDraft}
            </button>
            <button
              type="button"
              onClick={() => save(false)}
              className="press tap-44 ml-4 min-h-36 rounded-18 px-20 text-14 font-bold text-accessible-primary inset-ring-1 inset-ring-accessible-primary"
            >
              {t.publish}
            </button>
          </div>
        </div>
        <LineInput
          value={title}
          onChange={({ target }) => setTitle(target.value)}
          onKeyDown={(event) => {
            if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
            event.preventDefault()
            editor.focus()
          }}
          enterKeyHint="next"
          autoComplete="off"
          aria-label={t.enterTitle}
          placeholder={t.enterTitle}
          className="mx-16 min-h-48 shrink-0 rounded-12 px-16 py-8 text-16 font-semibold inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-2 focus-within:inset-ring-accessible-primary"
        />
        <div
          ref={editor.mount}
          data-hint={editor.isEmpty ? t.enterContent : undefined}
          onClick={({ target, currentTarget }) => target === currentTarget && editor.focus()}
          className="post-editor mx-16 mt-8 mb-12 min-h-0 grow overflow-y-auto rounded-12 p-16 text-16/26 inset-ring-1 inset-ring-grey-300 focus-within:inset-ring-2 focus-within:inset-ring-accessible-primary"
        />
        <EditorEmbeds embeds={editor.embeds} uploads={uploads} />
        <AttachedFiles files={files} progress={isPending ? progress : undefined} onChanged={setFiles} />
        {/* While the keyboard is up, the text needs the room. */}
        <div className="flex min-h-48 shrink-0 items-center justify-end gap-12 border-t border-grey-200 px-16 font-medium group-has-[.ProseMirror-focused]/write:hidden">
          {t.anonymousPosting}
          <QuorviSwitch label={t.anonymousPosting} isOn={isAnonymous} onChanged={setPostAnonymousMode} />
        </div>
        <EditorToolbar
          editor={editor}
          uploads={uploads}
          board={board}
          onFiles={(added) => setFiles([...files, ...added])}
        />
      </div>
    </LoadingOverlay>
  )
}
