import { useLayoutEffect, useRef } from 'react'

import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'
import { pointSize } from '#/ui/pictures/points'

/** Colours of a row whose rank has changed. */
const RISEN = '#2196f3'
const FALLEN = '#f44336'
/** In points. Browsers animate lengths off the main thread, but not percentages of an element's height. */
export const ROW_HEIGHT = 73
const GAIN_RISE = 10
const DIGIT_HEIGHT = 15
/** In rows. A row that has moved further starts here, because a longer way would be too fast to see. */
const MAX_DISTANCE = 12

/** The last rendered values of all rows, to detect what has changed. */
export class SeenRows {
  // Cached, because reading either forces a layout, which would delay the animation.
  readonly reducesMotion = prefersReducedMotion()
  readonly point = pointSize()
  readonly rows = new Map<number, { total: number; rank: number; score: string }>()
  private positions: ReadonlyMap<number, number> = new Map()

  /** Returns how many rows a candidate has moved up since the last render. Negative: down. */
  movedUp = (id: number, position: number): number => (this.positions.get(id) ?? position) - position

  /** Call it after all rows have run `movedUp`. */
  savePositions(ids: readonly number[]): void {
    this.positions = new Map(ids.map((id, position) => [id, position]))
  }
}

interface RowState {
  readonly id: number
  readonly total: number
  readonly rank: number
  /** The index among the rows on the page. */
  readonly position: number
  readonly score: string
}

/** Animates a row: it slides to its new position (FLIP), flashes when its rank changes and shows the new votes. */
export function useRowMotion({ id, total, rank, position, score }: RowState, seen: SeenRows) {
  const row = useRef<HTMLDivElement>(null)
  const light = useRef<HTMLSpanElement>(null)
  const gain = useRef<HTMLSpanElement>(null)
  const bar = useRef<HTMLSpanElement>(null)
  const flash = useRef<Animation>(undefined)
  const gainAnimation = useRef<Animation>(undefined)

  useLayoutEffect(() => {
    const moved = seen.movedUp(id, position)
    if (moved !== 0 && !seen.reducesMotion) slide(row.current!, moved, seen.point)
  }, [id, position, seen])

  useLayoutEffect(() => {
    const before = seen.rows.get(id)
    seen.rows.set(id, { total, rank, score })
    if (!before) return
    if (rank !== before.rank) {
      // Two animations on one element would run on the main thread.
      flash.current?.cancel()
      flash.current = lightUp(light.current!, rank < before.rank ? RISEN : FALLEN)
    }
    if (total > before.total && !seen.reducesMotion) rollDigits(bar.current!, before.score, seen.point)
    if (total > before.total && gainAnimation.current?.playState !== 'running') {
      gainAnimation.current = showGain(
        gain.current!,
        total - before.total,
        seen.reducesMotion ? 0 : GAIN_RISE * seen.point,
      )
    }
  }, [id, total, rank, score, seen])

  return { row, light, gain, bar }
}

function slide(row: HTMLElement, moved: number, point: number): void {
  const rows = Math.max(-MAX_DISTANCE, Math.min(MAX_DISTANCE, moved))
  row.animate(
    { transform: [`translateY(${rows * ROW_HEIGHT * point}px)`, 'none'] },
    { duration: 350, easing: 'ease-out' },
  )
}

/** Visible for 800 ms, then fades out. */
function lightUp(light: HTMLElement, color: string): Animation {
  light.style.backgroundColor = color
  return light.animate({ opacity: [0.18, 0.18, 0], offset: [0, 0.57, 1] }, { duration: 1400, easing: 'ease-in-out' })
}

/** Sets the text without React, because it changes every second in many rows. */
function showGain(gain: HTMLElement, votes: number, rise: number): Animation {
  gain.textContent = `+${votes}`
  return gain.animate(
    { opacity: [1, 0], transform: ['none', `translateY(${-rise}px)`] },
    { duration: 1200, easing: 'ease-out' },
  )
}

/** Rolls in the changed digits. They are separate elements only during the animation, for the sake of screen readers. */
function rollDigits(bar: HTMLElement, before: string, point: number): void {
  const text = bar.textContent
  const digits = Array.from(text, (digit) => Object.assign(document.createElement('span'), { textContent: digit }))
  const changed = digits.filter((digit, index) => digit.textContent !== before.at(index - text.length))
  if (changed.length === 0) return
  bar.replaceChildren(...digits)
  const rolling = changed.map((digit) =>
    digit.animate(
      { transform: [`translateY(${DIGIT_HEIGHT * point}px)`, 'none'], opacity: [0, 1] },
      { duration: 500, easing: 'ease-out' },
    ),
  )
  rolling[0]!.onfinish = () => {
    if (digits[0]!.parentNode === bar) bar.textContent = text
  }
}
