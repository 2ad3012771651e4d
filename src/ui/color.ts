// Parsing and contrast of colours. All results are CSS hex colours: #5329cc, or #5329cc80 with alpha.

type Channels = readonly [red: number, green: number, blue: number]

const hex = (byte: number) => byte.toString(16).padStart(2, '0')
const toCss = (channels: Channels) => `#${channels.map(hex).join('')}`
const scale = ([red, green, blue]: Channels, factor = 1): Channels => [
  Math.round(red * factor),
  Math.round(green * factor),
  Math.round(blue * factor),
]

/** Parses a colour of the configuration: 0xAARRGGBB, or the same number in decimal. */
export function configuredColor(text: string): string {
  const [, sign, digits] = /^\s*([+-]?)(0x[\da-f]+|\d+)\s*$/i.exec(text) ?? []
  if (!digits) throw new SyntaxError(`"${text}" is not a colour such as 0xFF5329CC`)
  const value = Number(BigInt.asUintN(32, sign === '-' ? -BigInt(digits) : BigInt(digits)))
  const [alpha, ...channels] = [24, 16, 8, 0].map((shift) => hex((value >>> shift) & 0xff))
  return `#${channels.join('')}${alpha === 'ff' ? '' : alpha}`
}

/** Returns the colour that a translucent colour has on a white background. */
function overWhite(color: string): Channels {
  const digits = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.exec(color)?.[1]
  if (!digits) throw new SyntaxError(`"${color}" is not a colour such as #5329cc`)
  const long = digits.length === 3 ? digits.replaceAll(/./g, '$&$&') : digits
  const [red, green, blue, alpha = 255] = long.match(/../g)!.map((byte) => Number.parseInt(byte, 16))
  const mix = (byte = 0) => 255 - (255 - byte) * (alpha / 255)
  return [mix(red), mix(green), mix(blue)]
}

/** Relative luminance as defined by WCAG, from 0 to 1. */
function luminance(channels: Channels): number {
  const [red, green, blue] = channels.map((byte) => {
    const part = byte / 255
    return part <= 0.03928 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4
  })
  return 0.2126 * red! + 0.7152 * green! + 0.0722 * blue!
}

const contrastWithWhite = (channels: Channels) => 1.05 / (luminance(channels) + 0.05)
const contrastWithBlack = (channels: Channels) => (luminance(channels) + 0.05) / 0.05

/** Returns black or white, whichever has more contrast with the background. */
export function contrastTextColorFor(color: string): string {
  const background = overWhite(color)
  return contrastWithBlack(background) >= contrastWithWhite(background) ? '#000000' : '#ffffff'
}

/** WCAG requires 4.5. */
const MIN_CONTRAST = 4.8

/** Returns the colour, or the lightest darker shade of it that is readable as text on white. */
export function accessibleOnWhite(color: string): string {
  const opaque = scale(overWhite(color))
  if (contrastWithWhite(opaque) >= MIN_CONTRAST) return toCss(opaque)
  let [low, high] = [0, 1]
  let best: Channels = [0, 0, 0]
  for (let step = 0; step < 24; step++) {
    const middle = (low + high) / 2
    const candidate = scale(opaque, middle)
    if (contrastWithWhite(candidate) >= MIN_CONTRAST) [best, low] = [candidate, middle]
    else high = middle
  }
  return toCss(best)
}
