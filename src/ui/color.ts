/** A colour as its bytes; `alpha` runs from 0 to 1. */
export interface Color {
  readonly red: number
  readonly green: number
  readonly blue: number
  readonly alpha: number
}

export const black: Color = { red: 0, green: 0, blue: 0, alpha: 1 }
export const white: Color = { red: 255, green: 255, blue: 255, alpha: 1 }

/** Reads "0xFF5329CC" or the same number in decimal: alpha, red, green, blue. */
export function parseColor(text: string): Color {
  const [, sign, digits] = /^\s*([+-]?)(0x[\da-f]+|\d+)\s*$/i.exec(text) ?? []
  if (!digits) throw new SyntaxError(`"${text}" is not a colour such as 0xFF5329CC`)
  const value = Number(BigInt.asUintN(32, sign === '-' ? -BigInt(digits) : BigInt(digits)))
  const byte = (shift: number) => (value >>> shift) & 0xff
  return { red: byte(16), green: byte(8), blue: byte(0), alpha: byte(24) / 255 }
}

const hex = (byte: number) => Math.round(byte).toString(16).padStart(2, '0')

export const cssColor = ({ red, green, blue, alpha }: Color): string =>
  `#${hex(red)}${hex(green)}${hex(blue)}${alpha === 1 ? '' : hex(alpha * 255)}`

/** Reads #rgb, #rrggbb and #rrggbbaa. */
export function readCssColor(text: string): Color {
  const digits = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.exec(text)?.[1]
  if (!digits) throw new SyntaxError(`"${text}" is not a colour such as #5329cc`)
  const long = digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits
  return parseColor(`0x${long.slice(6) || 'ff'}${long.slice(0, 6)}`)
}

const channels = ['red', 'green', 'blue'] as const

const mapChannels = (color: Color, map: (byte: number) => number): Color => ({
  red: map(color.red),
  green: map(color.green),
  blue: map(color.blue),
  alpha: 1,
})

export const overWhite = (color: Color): Color =>
  mapChannels(color, (byte) => byte * color.alpha + 255 * (1 - color.alpha))

function luminance(color: Color): number {
  const [red, green, blue] = channels.map((channel) => {
    const part = color[channel] / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}

/** How well two colours stand apart, from 1 to 21, as WCAG measures it. */
export function contrastRatio(a: Color, b: Color): number {
  const [darker, lighter] = [luminance(a), luminance(b)].toSorted((x, y) => x - y)
  return (lighter! + 0.05) / (darker! + 0.05)
}

/** Black or white, whichever is read better on the colour. */
export function contrastTextColorFor(color: Color): Color {
  const ground = overWhite(color)
  return contrastRatio(black, ground) >= contrastRatio(white, ground) ? black : white
}

const enough = 4.8

/** The colour itself, or the lightest darker shade of it that can be read on white. */
export function accessibleOnWhite(color: Color): Color {
  const ground = overWhite(color)
  if (contrastRatio(ground, white) >= enough) return ground
  let [low, high, best] = [0, 1, black]
  for (let step = 0; step < 24; step++) {
    const middle = (low + high) / 2
    const candidate = mapChannels(ground, (byte) => Math.round(Math.round(byte) * middle))
    if (contrastRatio(candidate, white) >= enough) [best, low] = [candidate, middle]
    else high = middle
  }
  return best
}
