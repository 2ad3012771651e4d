import { baseKeymap, toggleMark } from 'prosemirror-commands'
import { closeHistory, history, redo, redoDepth, undo, undoDepth } from 'prosemirror-history'
import { keymap } from 'prosemirror-keymap'
import type { Node } from 'prosemirror-model'
import { EditorState, Plugin, Selection, type Command } from 'prosemirror-state'
import { EditorView } from 'prosemirror-view'

import { formatCount, texts } from '#/l10n'
import { SnackbarUtil } from '#/ui/feedback/SnackbarUtil'

import { countLetters, schema, type EmbedKind } from './content'
import { pasting } from './pasting'

/** Between the caret and the rim, in pixels. */
const CLEAR = 16

/** As many letters as the backend takes; a longer text would also keep its readers waiting. */
const MAX_LENGTH = 100_000

/** Takes nothing more into a text that is full. */
const limit = new Plugin({
  filterTransaction({ docChanged, doc }, { doc: before }) {
    if (!docChanged || countLetters(doc) <= Math.max(MAX_LENGTH, countLetters(before))) return true
    SnackbarUtil.showInfoSnackbar(texts().postTooLong(formatCount(MAX_LENGTH)))
    return false
  },
})

export type Style = 'bold' | 'italic' | 'underline'

/** An embed in the text: where it is drawn, and how it changes itself. */
export interface PlacedEmbed {
  readonly id: number
  readonly place: HTMLElement
  readonly kind: EmbedKind
  readonly data: string
  readonly remove: () => void
  readonly replace: (kind: EmbedKind, data: string) => void
}

/** The text of a post while it is written. Components follow it with `useSyncExternalStore`. */
export class PostEditor {
  state: EditorState
  embeds: readonly PlacedEmbed[] = []
  private view: EditorView | undefined
  private readonly listeners = new Set<() => void>()
  private lastId = 0

  /** Goes on behind a text. */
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

  /** The `ref` of the empty element in which the text is written. */
  readonly mount = (place: HTMLElement | null) => {
    if (!place) return
    const view = new EditorView(place, {
      state: this.state,
      attributes: {
        autocapitalize: 'sentences',
        role: 'textbox',
        'aria-multiline': 'true',
        'aria-label': texts().enterContent,
      },
      // At once, not through React: the phone's keyboard asks for the text before another frame is drawn.
      dispatchTransaction: (change) => {
        this.state = this.state.apply(change)
        view.updateState(this.state)
        this.tell()
      },
      ...pasting,
      scrollThreshold: CLEAR,
      scrollMargin: CLEAR,
      nodeViews: {
        embed: (node, _, position) => {
          const dom = document.createElement('span')
          dom.className = 'inline-block w-full align-top'
          const [kind, data] = [node.attrs.kind as EmbedKind, node.attrs.data as string]
          const destroy = this.place({
            id: ++this.lastId,
            place: dom,
            kind,
            data,
            remove() {
              const at = position()
              if (at !== undefined) view.dispatch(view.state.tr.delete(at, at + 1))
            },
            replace(nextKind, nextData) {
              const at = position()
              if (at === undefined) return
              // No step of its own: undo takes away the whole picture.
              const change = view.state.tr.setNodeMarkup(at, null, { kind: nextKind, data: nextData })
              view.dispatch(change.setMeta('addToHistory', false))
            },
          })
          return { dom, destroy, stopEvent: () => true, ignoreMutation: () => true }
        },
      },
    })
    this.view = view
    // The keyboard comes, or a picture above grows to its size.
    const keepCaretInSight = () => view.hasFocus() && view.dispatch(view.state.tr.scrollIntoView())
    const size = new ResizeObserver(keepCaretInSight)
    size.observe(place)
    place.addEventListener('load', keepCaretInSight, { capture: true })
    return () => {
      size.disconnect()
      place.removeEventListener('load', keepCaretInSight, { capture: true })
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

  /** Whether the selected letters have a style, or those that are typed next will. */
  has(style: Style): boolean {
    const { selection, storedMarks, doc } = this.state
    const mark = schema.marks[style]
    const { empty, from, to, $from } = selection
    return empty ? mark.isInSet(storedMarks ?? $from.marks()) !== undefined : doc.rangeHasMark(from, to, mark)
  }

  /** Puts an embed in the place of what is selected, and the caret on a new line behind it. */
  insert(kind: EmbedKind, data: string): void {
    // One undo takes it away again, and nothing that was typed right before.
    const change = closeHistory(this.state.tr).replaceSelectionWith(schema.node('embed', { kind, data }), false)
    this.view?.dispatch(change.split(change.selection.from).scrollIntoView())
    this.focus()
  }

  private run(command: Command): void {
    command(this.state, this.view?.dispatch.bind(this.view))
    this.focus()
  }

  private place(embed: PlacedEmbed): () => void {
    this.embeds = [...this.embeds, embed]
    return () => {
      this.embeds = this.embeds.filter((other) => other !== embed)
    }
  }

  private tell(): void {
    for (const listener of this.listeners) listener()
  }
}
