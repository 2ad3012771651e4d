import { Fragment, Slice, type Mark, type Node } from 'prosemirror-model'
import type { EditorProps } from 'prosemirror-view'

import { schema } from './content'

/** The placeholder for a line break within a pasted paragraph. Web pages do not use this character. */
const LINE_END = '\u2028'

/** Selects the elements that show the line breaks of their text. */
const PREFORMATTED = 'pre, [style*="white-space: pre"], [style*="white-space-collapse: preserve"]'

function markLineEnds(html: string): string {
  const { body } = new DOMParser().parseFromString(html, 'text/html')
  for (const element of body.querySelectorAll(PREFORMATTED)) {
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const text = texts.currentNode
      text.nodeValue = text.nodeValue!.replaceAll(/\r?\n/g, LINE_END)
    }
  }
  // At the end of a block, `br` does not start a new line.
  for (const lineEnd of body.querySelectorAll('br')) lineEnd.replaceWith(lineEnd.nextSibling ? LINE_END : '')
  return body.innerHTML
}

const paragraph = (content: readonly Node[]) => schema.node('paragraph', null, content)

/** Splits a text into lines. Each line is a list with one text node, or an empty list. */
const linesOf = (text: string, end: string | RegExp, marks: readonly Mark[]) =>
  text.split(end).map((line) => (line ? [schema.text(line, marks)] : []))

function splitLines(nodes: readonly Node[]): Node[] {
  const lines: Node[][] = [[]]
  for (const node of nodes) {
    const [first = [], ...others] = node.isText ? linesOf(node.text!, LINE_END, node.marks) : [[node]]
    lines.at(-1)!.push(...first)
    lines.push(...others)
  }
  return lines.map(paragraph)
}

/** Turns each line of pasted text into a paragraph. */
export const pasting: Pick<EditorProps, 'clipboardTextParser' | 'transformPastedHTML' | 'transformPasted'> = {
  // The default parser drops empty lines.
  clipboardTextParser: (text, $at) =>
    new Slice(Fragment.from(linesOf(text, /\r\n?|\n/, $at.marks()).map(paragraph)), 1, 1),
  transformPastedHTML: markLineEnds,
  transformPasted(slice) {
    const { content, openStart, openEnd } = slice
    if (!content.textBetween(0, content.size).includes(LINE_END)) return slice
    if (content.firstChild?.isInline) return new Slice(Fragment.from(splitLines(content.content)), 1, 1)
    return new Slice(Fragment.from(content.content.flatMap(({ children }) => splitLines(children))), openStart, openEnd)
  },
}
