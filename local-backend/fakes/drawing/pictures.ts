/*
 * Composes complete pictures from a seed: a background, then figures or other shapes, as the
 * content of an `svg` element without the element itself. Each exported function creates its own
 * generator and passes it to the helpers, so the order of the calls is part of the result. All but
 * `portrait` put a prefix before the seed, which gives the same name a different sequence in each
 * kind of picture.
 */
import { GROUND } from './colours'
import { figure } from './figure'
import { seededRandom, type SeededRandom } from './seeded-random'
import { line, oval, path } from './shapes'

/**
 * The shapes are functions because the circle draws another random number. If all were built
 * before the pick, that draw would always happen and shift what follows.
 */
function ground(r: SeededRandom, width: number) {
  const [base, light] = r.pick(GROUND)
  // The light shape is centred 200 from the right edge: at 200 in a square picture, at 586 in the
  // banner, behind its artists.
  const x = width - 200
  return (
    `<rect width="${width}" height="400" fill="${base}"/>` +
    r.pick([
      () => oval(x + r.range(-40, 40), 190, 168, 168, light),
      () => path(`M${x - 60} 0L${x + 60} 0L${x + 190} 400L${x - 190} 400Z`, light),
      () => path(`M${x - 200} 400C${x - 160} 180 ${x + 120} 260 ${x + 200} 40L${x + 200} 400Z`, light),
      () => oval(x, 400, 250, 250, light) + oval(x, 400, 190, 190, base),
    ])()
  )
}

type Spot = readonly [x: number, y: number, scale: number]
/**
 * Scales first, then moves, so a point p lands at p × scale + offset. The portrait keeps its
 * figure centred: 200 × 1.3 - 60 = 200.
 */
const place = ([x, y, scale]: Spot, inner: string) => `<g transform="translate(${x} ${y}) scale(${scale})">${inner}</g>`

/** An SVG image, 400 high. */
export interface Drawing {
  readonly width: number
  /** The content of the `svg` element. */
  readonly inner: string
}

/** One artist. */
export function portrait(seed: string): Drawing {
  const r = seededRandom(seed)
  return { width: 400, inner: ground(r, 400) + place([-60, -56, 1.3], figure(r)) }
}

/** Three to five members. */
export function groupCover(seed: string): Drawing {
  const r = seededRandom(`group ${seed}`)
  // Later spots are painted over earlier ones, so the front row must come last. In the first
  // layout the centres are 114 and 286, with 200 in front.
  const rows = r.pick<readonly Spot[]>([
    [
      [-34, 116, 0.74],
      [138, 116, 0.74],
      [52, 150, 0.74],
    ],
    [
      [-64, 96, 0.66],
      [68, 70, 0.66],
      [200, 96, 0.66],
      [4, 168, 0.66],
      [132, 168, 0.66],
    ],
    [
      [-12, 76, 0.66],
      [148, 76, 0.66],
      [-64, 160, 0.7],
      [186, 160, 0.7],
      [60, 172, 0.7],
    ],
  ])
  return { width: 400, inner: ground(r, 400) + rows.map((spot) => place(spot, figure(r))).join('') }
}

/** One to three artists on the right, and space for text on the left. */
export function banner(seed: string): Drawing {
  const r = seededRandom(`banner ${seed}`)
  const star = (x: number, y: number, s: string) =>
    path(
      'M0 -10Q2 -2 10 0Q2 2 0 10Q-2 2 -10 0Q-2 -2 0 -10Z',
      '#FFFFFF',
      ` transform="translate(${x} ${y}) scale(${s})" opacity=".85"`,
    )
  const sky = Array.from({ length: 7 }, () =>
    star(Math.round(r.range(30, 420)), Math.round(r.range(30, 370)), r.range(0.5, 1.8).toFixed(1)),
  ).join('')
  // The torso of a figure starts at x = 40, so the leftmost one here starts at 300 + 40 × 0.76 =
  // 330.4.
  const cast = r.pick<readonly Spot[]>([
    [[400, 0, 1]],
    [
      [330, 60, 0.86],
      [486, 40, 0.9],
    ],
    [
      [300, 96, 0.76],
      [520, 96, 0.76],
      [408, 70, 0.84],
    ],
  ])
  return { width: 786, inner: ground(r, 786) + sky + cast.map((spot) => place(spot, figure(r))).join('') }
}

/** An advertising screen in a subway station that shows an artist. */
export function lightBox(seed: string): Drawing {
  const r = seededRandom(`light box ${seed}`)
  const [wall, floor] = r.pick(GROUND)
  const artist = ground(r, 400) + place([-60, -10, 1.3], figure(r))
  // The inner `svg` crops the square artist to the screen: the scale is 298 / 400 = 0.745, so the
  // picture is 298 wide and loses 47 on each side of the 204.
  const inner =
    `<rect width="400" height="400" fill="${floor}"/><rect width="400" height="352" fill="${wall}"/>` +
    `<rect x="86" y="22" width="228" height="322" rx="16" fill="#2E2740"/>` +
    `<svg x="98" y="34" width="204" height="298" viewBox="0 0 400 400" preserveAspectRatio="xMidYMid slice">${artist}</svg>` +
    oval(200, 362, 130, 8, '#2E2740', ' opacity=".12"')
  return { width: 400, inner }
}

/** Streets, a river, a park and a pin. */
export function streetMap(seed: string): Drawing {
  const r = seededRandom(`map ${seed}`)
  const x = r.range(150, 250)
  const y = r.range(140, 240)
  const river = r.range(280, 340)
  // The streets come after the river and so cross over it. Lines run from -20 to 420 to keep their
  // ends outside the picture. The tip of the pin is at y + 26, and the centre of its head 60
  // higher, at y - 34, where the white dot goes.
  const inner =
    '<rect width="400" height="400" fill="#F7F7F8"/>' +
    `<rect x="${x + 30}" y="${y - 120}" width="110" height="80" rx="16" fill="#C7E6D8"/>` +
    line(`M-20 ${river}C120 ${river - 60} 260 ${river + 60} 420 ${river}`, '#C6D6FA', 46) +
    line(`M-20 ${y + 30}L420 ${y - 10}M${x} -20L${x + 30} 420M${x - 110} -20L${x - 90} 420`, '#FFFFFF', 22) +
    line(`M-20 ${y - 90}L420 ${y - 130}M${x + 150} -20L${x + 150} 420`, '#FFFFFF', 10) +
    path(
      'M0 0C-26 -30 -34 -44 -34 -60A34 34 0 1 1 34 -60C34 -44 26 -30 0 0Z',
      '#5329CC',
      ` transform="translate(${x} ${y + 26})"`,
    ) +
    oval(x, y - 34, 13, 13, '#FFFFFF')
  return { width: 400, inner }
}
