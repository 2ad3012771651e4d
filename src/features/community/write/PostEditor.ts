import { baseKeymap, toggleMark } from 'prosemirror-commands'
import { closeHistory, history, redo, redoDepth, undo, undoDepth } from 'prosemirror-history'
import { keymap } from 'prosemirror-keymap'
import type { Node } from 'prosemirror-model'
import { EditorState, Plugin, Selection, type Command } from 'prosemirror-state'
import { EditorView } from 'prosemirror-view'

import { formatCount, texts } from '#/l10n'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { countCharacters, schema, type EmbedKind } from './content'
import { pasting } from './pasting'

/** The minimum distance between the caret and the edge of the editor, in pixels. */
const CARET_MARGIN = 16

/** In characters. The backend rejects longer posts. */
const MAX_LENGTH = 100_000

/** Rejects changes that make the post too long. One that is too long already can still be shortened. */
const limit = new Plugin({
  filterTransaction({ docChanged, doc }, { doc: before }) {
    if (!docChanged || countCharacters(doc) <= Math.max(MAX_LENGTH, countCharacters(before))) return true
    SnackbarUtil.showInfoSnackbar(texts().postTooLong(formatCount(MAX_LENGTH)))
    return false
  },
})

export type Style = 'bold' | 'italic' | 'underline'

/** An embed in the document. `EditorEmbeds` renders it into its container. */
export interface PlacedEmbed {
  readonly id: number
  readonly container: HTMLElement
  readonly kind: EmbedKind
  readonly data: string
  readonly remove: () => void
  readonly replace: (kind: EmbedKind, data: string) => void
}

/** The state of the text editor, outside React. Components subscribe to it with `useSyncExternalStore`. */
export class PostEditor {
  state: EditorState
  embeds: readonly PlacedEmbed[] = []
  private view: EditorView | undefined
  private readonly listeners = new Set<() => void>()
  private lastId = 0

  /** Starts with the caret at the end of `doc`. */
  constructor(doc: Node) {
    this.state = EditorState.create({
      doc,
      selection: Selection.atEnd(doc),
      plugins: [history(), keymap({ 'Mod-z': undo, 'Mod-y': redo, 'Shift-Mod-z': redo }), keymap(baseKeymap), limit],
    })
  }

  readonly subscribe = (listener: () => void) => {
    this.listeners.add(listener)
    return () => void this.listeners.delete(listener)
  }

  /** The `ref` of the empty element that becomes the text field. */
  readonly mount = (element: HTMLElement | null) => {
    if (!element) return
    const view = new EditorView(element, {
      state: this.state,
      attributes: {
        autocapitalize: 'sentences',
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': texts().enterContent,
      },
      // Updates the text field at once, not through React: the phone's keyboard reads it before the next frame.
      dispatchTransaction: (change) => {
        this.state = this.state.apply(change)
        view.updateState(this.state)
        this.notify()
      },
      ...pasting,
      scrollThreshold: CARET_MARGIN,
      scrollMargin: CARET_MARGIN,
      nodeViews: {
        embed: (node, _, position) => {
          const dom = document.createElement('span')
          dom.className = 'inline-block w-full align-top'
          const [kind, data] = [node.attrs.kind as EmbedKind, node.attrs.data as string]
          const destroy = this.addEmbed({
            id: ++this.lastId,
            container: dom,
            kind,
            data,
            remove() {
              const at = position()
              if (at !== undefined) view.dispatch(view.state.tr.delete(at, at + 1))
            },
            replace(nextKind, nextData) {
              const at = position()
              if (at === undefined) return
              // Not a step in the history: undo then removes the image instead of restoring the `local-image`.
              const change = view.state.tr.setNodeMarkup(at, null, { kind: nextKind, data: nextData })
              view.dispatch(change.setMeta('addToHistory', false))
            },
          })
          return { dom, destroy, stopEvent: () => true, ignoreMutation: () => true }
        },
      },
    })
    this.view = view
    // The keyboard opens, or an image above the caret is loaded.
    const keepCaretInView = () => view.hasFocus() && view.dispatch(view.state.tr.scrollIntoView())
    const size = new ResizeObserver(keepCaretInView)
    size.observe(element)
    element.addEventListener('load', keepCaretInView, { capture: true })
    return () => {
      size.disconnect()
      element.removeEventListener('load', keepCaretInView, { capture: true })
      view.destroy()
      this.view = undefined
    }
  }

  readonly focus = () => this.view?.focus()
  readonly undo = () => this.run(undo)
  readonly redo = () => this.run(redo)
  readonly toggle = (style: Style) => this.run(toggleMark(schema.marks[style]))

  get canUndo(): boolean {
    return undoDepth(this.state) > 0
  }

  get canRedo(): boolean {
    return redoDepth(this.state) > 0
  }

  get isEmpty(): boolean {
    return this.state.doc.content.size <= 2
  }

  /** Whether the selected text has the style. Without a selection, whether the text that is typed next will have it. */
  has(style: Style): boolean {
    const { selection, storedMarks, doc } = this.state
    const mark = schema.marks[style]
    const { empty, from, to, $from } = selection
    return empty ? mark.isInSet(storedMarks ?? $from.marks()) !== undefined : doc.rangeHasMark(from, to, mark)
  }

  /** Replaces the selection with an embed, and moves the caret to a new line after it. */
  insert(kind: EmbedKind, data: string): void {
    // `closeHistory` makes the embed an undo step of its own, without the text that was typed just before.
    const change = closeHistory(this.state.tr).replaceSelectionWith(schema.node('embed', { kind, data }), false)
    this.view?.dispatch(change.split(change.selection.from).scrollIntoView())
    this.focus()
  }

  private run(command: Command): void {
    command(this.state, this.view?.dispatch.bind(this.view))
    this.focus()
  }

  private addEmbed(embed: PlacedEmbed): () => void {
    this.embeds = [...this.embeds, embed]
    return () => {
      this.embeds = this.embeds.filter((other) => other !== embed)
    }
  }

  private notify(): void {
    for (const listener of this.listeners) listener()
  }
}
