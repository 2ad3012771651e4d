/*
 * Arranges the tools in groups and draws them as buttons. Undo, redo and the styles act on the
 * editor at once. The picture, link and video tools first wait for the user's input and then
 * insert an embed, while attachments are handed to the parent. The pressed and disabled states are
 * read from the editor during rendering, so the parent must render again whenever the editor
 * changes.
 */
import type { LucideIcon } from 'lucide-react'

import { useTexts } from '#/l10n'
import type { BoardModel } from '#/models/board'
import { pickFiles } from '#/platform/files'
import {
  AttachmentIcon,
  BoldIcon,
  ItalicIcon,
  LinkIcon,
  MediaIcon,
  RedoIcon,
  UnderlineIcon,
  UndoIcon,
  VideoIcon,
} from '#/ui/icons'

import type { PostEditor } from './PostEditor'
import { addPicture } from './uploads'
import { askForUrl } from './url-dialog'

interface EditorToolbarProps {
  readonly editor: PostEditor
  /**
   * While it is undefined, none of the embed and attachment tools are shown.
   */
  readonly board: BoardModel | undefined
  readonly onFiles: (files: readonly File[]) => void
}

interface Tool {
  readonly icon: LucideIcon
  readonly label: string
  /**
   * The result is ignored, so a tool may also return a promise.
   */
  readonly use: () => unknown
  /**
   * Left undefined for tools that are not toggles, so that their buttons have no `aria-pressed`.
   */
  readonly isOn?: boolean
  readonly disabled?: boolean
}

/** The buttons for undo and text styles, and for the embeds and files that the board allows. */
export function EditorToolbar({ editor, board, onFiles }: EditorToolbarProps) {
  const t = useTexts()
  const insertPicture = async () => {
    const [file] = await pickFiles('image/*')
    // The document gets only the id of the picture. The upload starts when `EditorEmbeds` renders
    // the embed. If no file was picked, `file` is undefined and nothing is inserted.
    if (file) editor.insert('local-image', addPicture(file))
  }
  const addLink = async () => {
    const url = await askForUrl(t.insertLink)
    // A link is stored as JSON with a name and an address, whereas a video is stored as the bare
    // address. The name is null because the user is asked only for the address.
    if (url) editor.insert('link', JSON.stringify({ name: null, url }))
  }
  const addVideo = async () => {
    const url = await askForUrl(t.youTubeLink)
    if (url) editor.insert('youtube', url)
  }
  const styles = [
    ['bold', BoldIcon, t.bold],
    ['italic', ItalicIcon, t.italic],
    ['underline', UnderlineIcon, t.underline],
  ] as const
  // The first entry of each row is the name that has to occur in the `features` of the board.
  const extras = [
    ['image', MediaIcon, t.picture, insertPicture],
    ['link', LinkIcon, t.insertLink, addLink],
    ['youtube', VideoIcon, t.youTubeLink, addVideo],
    ['attachment', AttachmentIcon, t.attachFile, async () => onFiles(await pickFiles(''))],
  ] as const
  // The last group is empty if the board allows none of the extras. Empty groups are dropped
  // before rendering, so no divider is drawn for them.
  const groups: readonly (readonly Tool[])[] = [
    [
      { icon: UndoIcon, label: t.undo, use: editor.undo, disabled: !editor.canUndo },
      { icon: RedoIcon, label: t.redo, use: editor.redo, disabled: !editor.canRedo },
    ],
    styles.map(([style, icon, label]) => ({
      icon,
      label,
      use: () => editor.toggle(style),
      isOn: editor.has(style),
    })),
    extras
      .filter(([feature]) => board?.features?.includes(feature))
      .map(([, icon, label, use]) => ({ icon, label, use })),
  ]
  // Each group grows by its number of tools from a width of zero, which makes the buttons equally
  // wide across groups. With groups of 2, 3 and 4 tools, each button gets about a ninth of the
  // bar.
  return (
    // Keeps the focus in the text. Otherwise a tap would close the keyboard and end the composition of a character.
    <div
      role="toolbar"
      onMouseDown={(event) => event.preventDefault()}
      className="flex shrink-0 items-center border-t border-grey-200 bg-white pb-safe-0"
    >
      {groups
        .filter((tools) => tools.length > 0)
        .map((tools, index) => (
          <div
            key={index}
            style={{ flexGrow: tools.length }}
            className="flex basis-0 items-center not-first:before:h-20 not-first:before:w-1 not-first:before:bg-grey-300"
          >
            {tools.map(({ icon: Icon, label, use, isOn, disabled }) => (
              <button
                key={label}
                type="button"
                aria-label={label}
                aria-pressed={isOn}
                disabled={disabled}
                onClick={() => void use()}
                className="grid h-48 min-w-0 flex-1 place-items-center text-grey-600 disabled:text-grey-300 aria-pressed:text-grey-900"
              >
                <span className={`grid size-32 place-items-center rounded-8 ${isOn ? 'bg-grey-200' : ''}`}>
                  <Icon aria-hidden className="size-20" />
                </span>
              </button>
            ))}
          </div>
        ))}
    </div>
  )
}
