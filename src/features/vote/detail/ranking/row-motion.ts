import { useLayoutEffect, useRef } from 'react'

import { prefersReducedMotion } from '#/ui/motion/prefers-reduced-motion'
import { pointSize } from '#/ui/pictures/points'

const RISEN = '#2196f3'
const FALLEN = '#f44336'
/** In points. Browsers animate lengths without the page's thread, but not shares of an element's height. */
export const ROW_HEIGHT = 73
const GAIN_RISE = 10
const DIGIT_HEIGHT = 15
/** A row that comes from further away starts here, or it would only flash by. */
const FARTHEST = 12

/** What the rows of a ranking showed last, so that the next totals can be told from them. */
export class SeenRows {
  // Read once: asking for either lays out the page anew, which a moving row must not do.
  readonly wantsLessMotion = prefersReducedMotion()
  readonly point = pointSize()
  readonly rows = new Map<number, { total: number; rank: number; score: string }>()
  private places: ReadonlyMap<number, number> = new Map()

  /** How many places a candidate has moved up since the list before; a fallen one has moved less than none. */
  movedUp = (id: number, place: number): number => (this.places.get(id) ?? place) - place

  /** Called once the rows have compared their places with the ones before. */
  keepPlaces(ids: readonly number[]): void {
    this.places = new Map(ids.map((id, place) => [id, place]))
  }
}

interface RowState {
  readonly id: number
  readonly total: number
  readonly rank: number
  /** The row's place among those on the page. */
  readonly place: number
  readonly score: string
}

/** Lets a row glide to its new place, light up when its rank has changed and say how many votes came in. */
export function useRowMotion({ id, total, rank, place, score }: RowState, seen: SeenRows) {
  const row = useRef<HTMLDivElement>(null)
  const light = useRef<HTMLSpanElement>(null)
  const gain = useRef<HTMLSpanElement>(null)
  const bar = useRef<HTMLSpanElement>(null)
  const lighting = useRef<Animation>(undefined)
  const rising = useRef<Animation>(undefined)

  useLayoutEffect(() => {
    const moved = seen.movedUp(id, place)
    if (moved !== 0 && !seen.wantsLessMotion) glide(row.current!, moved, seen.point)
  }, [id, place, seen])

  useLayoutEffect(() => {
    const before = seen.rows.get(id)
    seen.rows.set(id, { total, rank, score })
    if (!before) return
    if (rank !== before.rank) {
      // Two of them on one element would run on the page's thread.
      lighting.current?.cancel()
      lighting.current = lightUp(light.current!, rank < before.rank ? RISEN : FALLEN)
    }
    if (total > before.total && !seen.wantsLessMotion) rollDigits(bar.current!, before.score, seen.point)
    if (total > before.total && rising.current?.playState !== 'running') {
      rising.current = showGain(gain.current!, total - before.total, seen.wantsLessMotion ? 0 : GAIN_RISE * seen.point)
    }
  }, [id, total, rank, score, seen])

  return { row, light, gain, bar }
}

function glide(row: HTMLElement, moved: number, point: number): void {
  const rows = Math.max(-FARTHEST, Math.min(FARTHEST, moved))
  row.animate(
    { transform: [`translateY(${rows * ROW_HEIGHT * point}px)`, 'none'] },
    { duration: 350, easing: 'ease-out' },
  )
}

/** Stays for 800 ms, then fades. */
function lightUp(light: HTMLElement, color: string): Animation {
  light.style.backgroundColor = color
  return light.animate({ opacity: [0.18, 0.18, 0], offset: [0, 0.57, 1] }, { duration: 1400, easing: 'ease-in-out' })
}

/** The text is written past React: it changes every second in many rows and is seen for little more than one. */
function showGain(gain: HTMLElement, votes: number, rise: number): Animation {
  gain.textContent = `+${votes}`
  return gain.animate(
    { opacity: [1, 0], transform: ['none', `translateY(${-rise}px)`] },
    { duration: 1200, easing: 'ease-out' },
  )
}

/** The digits that are new roll in. They stand apart only while they move: read aloud, the number is one word. */
function rollDigits(bar: HTMLElement, before: string, point: number): void {
  const text = bar.textContent
  const digits = Array.from(text, (digit) => Object.assign(document.createElement('span'), { textContent: digit }))
  const fresh = digits.filter((digit, index) => digit.textContent !== before.at(index - text.length))
  if (fresh.length === 0) return
  bar.replaceChildren(...digits)
  const rolling = fresh.map((digit) =>
    digit.animate(
      { transform: [`translateY(${DIGIT_HEIGHT * point}px)`, 'none'], opacity: [0, 1] },
      { duration: 500, easing: 'ease-out' },
    ),
  )
  rolling[0]!.onfinish = () => {
    if (digits[0]!.parentNode === bar) bar.textContent = text
  }
}
