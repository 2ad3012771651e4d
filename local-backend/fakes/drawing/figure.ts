/*
 * Builds a random person as SVG text, centred on x = 200 and reaching down to y = 640. Later
 * elements cover earlier ones, so the order of the joined strings is the order of the layers.
 * `figure` makes the choices that several parts must agree on, such as the skin and `soft`, and
 * passes them on. The parts share one generator, so a draw that is added, removed or moved changes
 * the later choices for existing seeds.
 */
import { CLOTH, HAIR, SKIN, type Tones } from './colours'
import { BUNS, CAP, LONGER, SHORT } from './hair'
import type { SeededRandom } from './seeded-random'
import { line, oval, path } from './shapes'

/**
 * LEFT stops after the two control points of a curve. The text after it must start with the end
 * point, such as `148 302`, and then trace the neckline. RIGHT continues from there and closes the
 * path.
 */
const LEFT = 'M40 640L56 396C62 342 96 322 '
const RIGHT = 'C304 322 338 342 344 396L360 640Z'

/**
 * The neck comes first and its skin reaches down to y = 392, so an open collar drawn over it shows
 * skin.
 */
function clothes(r: SeededRandom, [skin, shade]: Tones) {
  const [main, second] = r.pick(CLOTH)
  const neck =
    path('M173 214L227 214L227 276C227 298 246 300 262 306L204 392L196 392L138 306C154 300 173 298 173 276Z', skin) +
    path('M173 236C188 268 212 268 227 236L227 258C212 284 188 284 173 258Z', shade, ' opacity=".75"')
  return (
    neck +
    r.pick([
      // knit with a round neck
      () =>
        path(`${LEFT}148 302C162 338 238 338 252 302${RIGHT}`, main) +
        line('M148 302C162 338 238 338 252 302', second, 9),
      // high neck
      () =>
        path(`${LEFT}150 302L250 302${RIGHT}`, main) +
        path(
          'M169 262C186 274 214 274 231 262L235 286C240 296 250 301 264 308L136 308C150 301 160 296 165 286Z',
          main,
        ) +
        line('M167 294C186 306 214 306 233 294', second, 4),
      // shirt with an open collar
      () =>
        path(`${LEFT}150 300L200 366L250 300${RIGHT}`, main) +
        path('M152 290L200 362L176 384L134 308Z', second) +
        path('M248 290L200 362L224 384L266 308Z', second),
      // jacket over a light top
      () =>
        path('M138 306C160 350 240 350 262 306L262 640L138 640Z', '#FFF8F1') +
        path(`${LEFT}150 298L178 420L178 640Z`, main) +
        path(`M222 640L222 420L250 298${RIGHT}`, main) +
        path('M150 298L178 420L146 352L120 336L136 304Z', second) +
        path('M250 298L222 420L254 352L280 336L264 304Z', second),
      // hooded top
      () =>
        path(`${LEFT}150 306C170 330 230 330 250 306${RIGHT}`, main) +
        path(
          'M132 312C138 280 162 276 172 286C176 322 224 322 228 286C238 276 262 280 268 312C240 350 160 350 132 312Z',
          second,
        ) +
        line('M178 336L175 384M222 336L224 378', '#FFFFFF', 5),
    ])()
  )
}

function face(r: SeededRandom, soft: boolean, [skin, shade]: Tones, id: string) {
  const jaw = soft ? r.range(18, 24) : r.range(24, 31)
  const chin = r.range(255, 261)
  // The outline is symmetric about x = 200, and a larger `jaw` widens the chin. With soft, jaw 20
  // and chin 258, its lowest curve runs from 190 256 through the control point 200 262 to 210 256.
  const shape = `M142 158C142 ${soft ? 204 : 212} ${186 - jaw} ${chin - 14} ${200 - jaw / 2} ${chin - 2}Q200 ${chin + 4} ${200 + jaw / 2} ${chin - 2}C${214 + jaw} ${chin - 14} 258 ${soft ? 204 : 212} 258 158C258 110 232 92 200 92C168 92 142 110 142 158Z`
  const ink = '#33222E'
  const lip = soft ? r.pick(['#E0596B', '#D9636A', '#C94A63', '#EA7B74']) : r.pick(['#CF7A72', '#C56B66'])
  const apart = r.range(25, 28)
  const brow = r.range(-2, 3)
  // Drawn once for both eyes: below 0.14 both are closed, from 0.14 to 0.2 only the right one in
  // the picture (`s` is 1), otherwise both are open.
  const joy = r.next()
  const eye = (x: number, s: 1 | -1) =>
    joy < 0.14 || (joy < 0.2 && s > 0)
      ? line(`M${x - 12} 189Q${x} 176 ${x + 12} 189`, ink, 4.6)
      : oval(x, 186, 12, 8.6, '#FFFFFF') +
        oval(x, 186, 7.8, 8.8, ink) +
        oval(x, 190, 4.6, 3.4, '#8A5A4A') +
        oval(x + 2.6, 182.6, 2.6, 2.9, '#FFFFFF') +
        line(`M${x - 13 * s} 185Q${x} 172 ${x + 13 * s} 184${soft ? `l${4 * s} -2` : ''}`, ink, soft ? 4.4 : 3.8)
  const mouth = r.pick([
    path('M183 230Q192 225 200 228Q208 225 217 230Q209 242 200 242Q191 242 183 230Z', lip) +
      line('M184 230Q200 235 216 230', '#8E3444', 2, ' opacity=".6"'),
    line('M182 229Q200 243 218 229', lip, 5),
    path('M179 226Q200 232 221 226Q217 248 200 248Q183 248 179 226Z', '#9C3344') +
      path('M183 228Q200 233 217 228L215 235Q200 239 185 235Z', '#FFFFFF'),
    line('M185 232Q203 239 217 228', lip, 5),
  ])
  return (
    `<clipPath id="${id}"><path d="${shape}"/></clipPath>` +
    oval(142, 186, 11, 17, shade) +
    oval(258, 186, 11, 17, shade) +
    path(shape, skin) +
    `<g clip-path="url(#${id})" fill="#FF7F66" opacity=".26"><ellipse cx="162" cy="212" rx="15" ry="9"/><ellipse cx="238" cy="212" rx="15" ry="9"/></g>` +
    eye(200 - apart, -1) +
    eye(200 + apart, 1) +
    line(
      `M${186 - apart} ${163 + brow}Q${200 - apart} ${154 - brow} ${214 - apart} 162M${214 + apart} ${163 + brow}Q${200 + apart} ${154 - brow} ${186 + apart} 162`,
      ink,
      soft ? 4 : 6,
      ' opacity=".72"',
    ) +
    line('M202 203Q207 213 199 214', shade, 3.6) +
    mouth
  )
}

/**
 * One roll is tested against rising limits, so each width is a probability: 9% glasses, then 21%
 * earrings. A failed second condition falls through: a roll of 0.45 without `hat` gives a soft
 * person the star, and others nothing.
 */
function extras(r: SeededRandom, soft: boolean, [main, second]: Tones, hat: boolean) {
  const roll = r.next()
  const gold = '#FFD36B'
  if (roll < 0.09)
    return line(
      'M156 188a18 16 0 1 0 36 0a18 16 0 1 0 -36 0M208 188a18 16 0 1 0 36 0a18 16 0 1 0 -36 0M192 186Q200 181 208 186',
      '#3A2C44',
      3.2,
    )
  if (roll < 0.3)
    return (
      oval(141, 208, 4.6, 4.6, gold) +
      oval(259, 208, 4.6, 4.6, gold) +
      (soft ? line('M141 212L141 228M259 212L259 228', gold, 3) : '')
    )
  if (roll < 0.4) return line('M264 186Q264 232 226 243', '#2E2740', 4) + oval(223, 243, 7, 5.4, '#2E2740')
  if (roll < 0.48 && hat)
    return (
      path('M122 142C116 78 152 42 200 42C248 42 284 78 278 142C250 124 150 124 122 142Z', main) +
      path('M118 146C146 118 254 118 282 146L280 164C252 138 148 138 120 164Z', second)
    )
  if (roll < 0.62 && soft)
    return path(
      'M0 -13L4 -4L13 -3L6 3L8 12L0 7L-8 12L-6 3L-13 -3L-4 -4Z',
      gold,
      ' transform="translate(250 128) rotate(14)"',
    )
  return ''
}

/** Draws a random person. */
export function figure(r: SeededRandom): string {
  const soft = r.next() < 0.54
  const skin = r.pick(SKIN.concat(SKIN.slice(0, 3)))
  const [hair, shine] = r.pick(HAIR)
  const [behind, [frame, strands], flip] = r.pick(soft ? LONGER : SHORT)
  const mirror = flip ? 'matrix(-1 0 0 1 400 0)' : 'translate(0 0)'
  // Figures of one picture share the generator and its id, so a further random part keeps their
  // clip paths apart. The leading letter is needed because an XML id cannot start with a digit.
  const id = `q${r.id}${Math.floor(r.next() * 1e6).toString(36)}`
  // An opening tag that is used twice, around the back hair and around the head. Both turn by the
  // same angle while the clothes between them stay upright.
  const turn = `<g transform="rotate(${r.range(-5, 5).toFixed(1)} 200 280)">`
  return (
    turn +
    path(behind, hair, ` transform="${mirror}"`) +
    '</g>' +
    clothes(r, skin) +
    turn +
    face(r, soft, skin, id) +
    `<g clip-path="url(#${id})">${path(frame, skin[1], ` opacity=".7" transform="${mirror} translate(0 8)"`)}</g>` +
    `<g transform="${mirror}">${path(frame, hair)}${line(strands, shine, 4, ' opacity=".55"')}</g>` +
    extras(r, soft, r.pick(CLOTH), behind !== CAP + BUNS) +
    '</g>'
  )
}
